import { StyleSheet, View } from 'react-native';
import { Chip } from '@/components/buttons/Chip';
import type { PosMemo } from '@/core/types/saleConfig';
import { scaleSize } from '@/kit/units';
import { RemarkField } from '@/machines/selling/RemarkField';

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
export function Remark({ label, value = '', hint, presets = [], onChange }: Props) {
  const parts = partsOf(value);
  const toggle = (name: string) =>
    onChange((parts.includes(name) ? parts.filter((one) => one !== name) : [...parts, name]).join('、'));
  return (
    <View style={styles.remark}>
      <RemarkField label={label} value={value} hint={hint} onChange={onChange} />
      {presets.length > 0 && (
        <View role="group" aria-label={label} style={styles.presets}>
          {presets.map(({ memo_name: name }) => (
            <Chip
              key={name}
              many
              label={name}
              on={parts.includes(name)}
              onPress={() => toggle(name)}
              style={styles.preset}
            />
          ))}
        </View>
      )}
    </View>
  );
}
const styles = StyleSheet.create({
  remark: { paddingBottom: scaleSize(4) },
  presets: { flexDirection: 'row', flexWrap: 'wrap', gap: scaleSize(8), paddingBottom: scaleSize(11) },
  preset: { paddingHorizontal: scaleSize(12) },
});
