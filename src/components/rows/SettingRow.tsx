import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { scaleSize } from '@/kit/units';
import { FieldRow, FieldText } from './FieldRow';

const styles = StyleSheet.create({
  row: { minHeight: 0, paddingVertical: scaleSize(15) },
  // A long label takes a second line, never the place of its switch.
  label: { flexShrink: 1 },
  control: { flex: 0, flexGrow: 1, flexShrink: 0, flexBasis: 'auto' },
});
interface SettingRowProps {
  label: string;
  value?: string;
  /** Only to be read: a grey label, no arrow. */
  fixed?: boolean;
  divider?: boolean;
  onPress?: () => void;
  /** In place of the value: a switch. */
  children?: ReactNode;
}
/** A row of a card of settings: it opens something, or has a switch. */
export const SettingRow = ({ value, fixed = false, divider = false, onPress, children, label }: SettingRowProps) => (
  <FieldRow
    label={label}
    labelWidth="auto"
    fixed={fixed}
    divider={divider}
    arrow={Boolean(onPress) && !fixed}
    onPress={onPress}
    style={styles.row}
    {...(children !== undefined && { leftStyle: styles.label, rightStyle: styles.control })}
  >
    {children ?? <FieldText text={value} />}
  </FieldRow>
);
