import { StyleSheet, View } from 'react-native';
import { scaleSize } from '@/kit/units';
import { Chip } from './Chip';

const styles = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: scaleSize(5) },
  option: { minWidth: scaleSize(66), paddingHorizontal: scaleSize(8) },
});
/** A choice of a few, side by side in a row. */
export const ChipGroup = <O extends { label: string; value: unknown }>({
  options,
  value,
  disabled,
  onChoose,
}: {
  options: readonly O[];
  value?: O['value'];
  disabled?: boolean;
  onChoose: (option: O) => void;
}) => (
  <View style={styles.options}>
    {options.map((option) => (
      <Chip
        key={String(option.value)}
        label={option.label}
        on={option.value === value}
        disabled={disabled}
        onPress={() => onChoose(option)}
        style={styles.option}
      />
    ))}
  </View>
);
