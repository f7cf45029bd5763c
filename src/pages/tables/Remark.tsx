import { StyleSheet, TextInput, View } from 'react-native';
import { OptionButton } from '@/components/blocks/OptionButton';
import type { PosMemo } from '@/core/records/saleConfig';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { dark_color, font_size_xs, gray_tip_text } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

interface Props {
  label: string;
  value?: string;
  hint?: string;
  /** What staff choose instead of typing it. */
  presets?: readonly PosMemo[];
  onChange(next: string): void;
}
const partsOf = (text: string) => text.split('、').filter(Boolean);
/** A remark: typed, or put together from those that the store has set. */
export function Remark({ label, value = '', hint = t('please_input_remark_content'), presets = [], onChange }: Props) {
  const parts = partsOf(value);
  const turn = (name: string) =>
    onChange((parts.includes(name) ? parts.filter((one) => one !== name) : [...parts, name]).join('、'));
  return (
    <View style={look.remark}>
      <View style={look.row}>
        <Text size="xs" color="dark">
          {label}
        </Text>
        <TextInput
          aria-label={label}
          value={value}
          onChangeText={onChange}
          maxLength={200}
          placeholder={hint}
          placeholderTextColor={gray_tip_text}
          style={look.field}
        />
      </View>
      {presets.length > 0 && (
        <View role="group" aria-label={label} style={look.presets}>
          {presets.map(({ memo_name: name }) => (
            <OptionButton
              key={name}
              many
              label={name}
              on={parts.includes(name)}
              onPress={() => turn(name)}
              style={look.preset}
            />
          ))}
        </View>
      )}
    </View>
  );
}
const look = StyleSheet.create({
  remark: { paddingBottom: scaleSize(4) },
  row: { minHeight: scaleSize(50), flexDirection: 'row', alignItems: 'center', gap: scaleSize(10) },
  field: { flex: 1, minWidth: 0, height: 44, fontSize: font_size_xs, color: dark_color, textAlign: 'right' },
  presets: { flexDirection: 'row', flexWrap: 'wrap', gap: scaleSize(8), paddingBottom: scaleSize(11) },
  preset: { paddingHorizontal: scaleSize(12) },
});
