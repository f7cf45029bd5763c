import { ScrollView, StyleSheet, View } from 'react-native';
import { Portal } from '@/core/overlay';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { SheetPanel, Text, Touchable } from '@/kit';
import { gray_border_color, primary_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import type { ProductVariantPsi } from '@/machines/pickers/chainProducts';
import { type UnitChoice, unitChoices } from '../lines/units';

/** The units that a variant can be counted in. It keeps no choice of its own. */
export function ChainChooseUnit({
  unitInfo,
  choosedUnit,
  onUnitChoose,
}: {
  unitInfo?: ProductVariantPsi;
  choosedUnit?: string;
  onUnitChoose(choice: UnitChoice): void;
}) {
  const assist = useAppInfo(({ chain }) => chain.chainSettings?.assist_unit_as_use_unit);
  return (
    <ScrollView keyboardShouldPersistTaps="handled" style={{ flexGrow: 0 }} contentContainerStyle={styles.units}>
      {unitChoices(unitInfo, assist).map((choice) => {
        const on = choice.unitText === choosedUnit;
        return (
          <View key={choice.unitText} style={styles.place}>
            <Touchable
              role="radio"
              aria-checked={on}
              hitSlop={2}
              onPress={() => onUnitChoose(choice)}
              style={[styles.unit, on && { borderColor: primary_color, backgroundColor: primary_color }]}
            >
              <Text numberOfLines={1} size="xs" color={on ? 'white' : 'dark'}>
                {choice.unitText}
              </Text>
            </Touchable>
          </View>
        );
      })}
    </ScrollView>
  );
}
/** Asks for a unit at the bottom edge; undefined when the user turned back. */
export const chooseUnit = (unitInfo?: ProductVariantPsi, choosedUnit?: string): Promise<UnitChoice | undefined> =>
  new Promise((resolve) => {
    const close = (choice?: UnitChoice) => {
      Portal.remove(key);
      resolve(choice);
    };
    const key = Portal.add(
      <SheetPanel fixed title={t('select_unit')} onClose={close}>
        <ChainChooseUnit unitInfo={unitInfo} choosedUnit={choosedUnit} onUnitChoose={close} />
      </SheetPanel>,
      close,
    );
  });

const styles = StyleSheet.create({
  units: { flexDirection: 'row', flexWrap: 'wrap', padding: scaleSize(10) },
  place: { width: '25%', padding: scaleSize(5) },
  unit: {
    height: scaleSize(40),
    paddingHorizontal: 4,
    borderWidth: 1,
    borderColor: gray_border_color,
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
