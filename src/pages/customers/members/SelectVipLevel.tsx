import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Card } from '@/components';
import { Loaded } from '@/components/page/Loaded';
import { TitledPage } from '@/components/page/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { mapData } from '@/core/server/http';
import { t } from '@/core/texts';
import { CheckIcon, Text, Touchable } from '@/kit';
import { divider_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { readCustomerMemberFields } from '@/machines/customers/api';
import { type LevelRecord, offeredLevels } from './customers';

export type OfferedLevel = ReturnType<typeof offeredLevels>[number];
const readLevels = async () =>
  mapData(await readCustomerMemberFields(), (fields) =>
    offeredLevels(fields?.member_card_tmpl_level_list as LevelRecord[] | undefined),
  );
/** The levels that a customer can have. */
export function SelectVipLevel({ onSelectLevel }: { onSelectLevel?: (level: OfferedLevel) => void }) {
  const [chosen, setChosen] = useState('');
  return (
    <Loaded id="" load={readLevels}>
      {(levels) => (
        <View role="radiogroup">
          {levels.map((level) => (
            <Touchable
              key={level.id}
              role="radio"
              aria-checked={chosen === level.id}
              style={styles.row}
              onPress={() => {
                setChosen(level.id);
                onSelectLevel?.(level);
              }}
            >
              <View style={{ flex: 1 }}>
                <Text size="sm" color="dark" numberOfLines={1}>
                  {level.level_name}
                </Text>
                <Text size="xs" color="grey" numberOfLines={1}>
                  {t('growth_value_of', { value: level.growth_value })}
                </Text>
              </View>
              <CheckIcon shape="round" checked={chosen === level.id} />
            </Touchable>
          ))}
        </View>
      )}
    </Loaded>
  );
}
/** The same on a page of its own, to look at. */
export function LevelsPage() {
  const { goBack } = useAppNavigation();
  return (
    <TitledPage title={t('customer_level')} onBack={goBack}>
      <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card showHeader={false} cardFlex={false}>
          <SelectVipLevel />
        </Card>
      </ScrollView>
    </TitledPage>
  );
}
const styles = StyleSheet.create({
  row: {
    minHeight: scaleSize(54),
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: divider_color,
  },
});
