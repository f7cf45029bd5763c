import { StyleSheet, View } from 'react-native';
import { Text } from '@/kit';
import { Press } from '@/kit/base/Press';
import { light_gray_color, light_primary_color, primary_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

const look = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: scaleSize(5) },
  option: {
    minWidth: scaleSize(66),
    minHeight: scaleSize(36),
    paddingHorizontal: scaleSize(8),
    borderWidth: 1,
    borderColor: light_gray_color,
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: light_gray_color,
  },
  on: { borderColor: primary_color, backgroundColor: light_primary_color },
});
/** A choice of a few, side by side in a row. */
export const OptionButtons = <O extends { label: string; value: unknown }>({
  options,
  value,
  disabled = false,
  onChoose,
}: {
  options: readonly O[];
  value?: O['value'];
  disabled?: boolean;
  onChoose: (option: O) => void;
}) => (
  <View style={look.options}>
    {options.map((option) => {
      const on = option.value === value;
      return (
        <Press
          key={String(option.value)}
          role="radio"
          aria-checked={on}
          disabled={disabled}
          hitSlop={{ top: 4, bottom: 4 }}
          onPress={() => onChoose(option)}
          style={[look.option, on && look.on]}
        >
          <Text size="xs" color={disabled ? 'light_gray' : on ? 'primary' : 'grey'} textAlign="center">
            {option.label}
          </Text>
        </Press>
      );
    })}
  </View>
);
