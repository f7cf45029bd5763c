import { ScrollView, StyleSheet, View } from 'react-native';
import { TitledPage } from '@/components';
import { Card } from '@/components/cards/Card';
import { requireParams } from '@/components/requireParams';
import { useAppNavigation } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { Text } from '@/kit';
import { scaleSize } from '@/kit/units';
import { countOf, moneyIn, STEPS } from './transferTrack';
import type { TransferTrackLine } from './transferTrackApi';

const styles = StyleSheet.create({
  page: { padding: scaleSize(10) },
  pair: { flexDirection: 'row', gap: 10, paddingVertical: 8 },
  half: { flex: 1, gap: 2 },
});
const Half = ({ label, value }: { label: TextKey; value: string }) => (
  <View style={styles.half}>
    <Text size="xs" color="gray_label">
      {t(label)}
    </Text>
    <Text size="sm" color="dark" fontWeight="500">
      {value}
    </Text>
  </View>
);
/** All figures of one line. */
function Line({ item }: { item: TransferTrackLine }) {
  const { goBack } = useAppNavigation();
  return (
    <TitledPage title={t('delivery_tracking')} onBack={goBack}>
      <ScrollView contentContainerStyle={styles.page} showsVerticalScrollIndicator={false}>
        <Card title={item.product_title || '-'} cardFlex={false}>
          {item.in_location_name && (
            <Text size="xs" color="gray_label">
              {item.in_location_name}
            </Text>
          )}
          {STEPS.map(([count, money, step]) => (
            <View key={step} style={styles.pair}>
              <Half label={count} value={countOf(item, step)} />
              <Half label={money} value={moneyIn(item, step)} />
            </View>
          ))}
        </Card>
      </ScrollView>
    </TitledPage>
  );
}
export const TransferTrackDetail = requireParams('transferTrack')(['item'], Line);
