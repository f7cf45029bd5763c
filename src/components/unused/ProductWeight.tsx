import { useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Chevron, chooseFromSheet, Text, Touchable } from '@/kit';

const styles = StyleSheet.create({
  field: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', minHeight: 44, gap: 4 },
});
interface ProductWeightProps {
  options?: readonly string[];
  /** What the field shows. */
  initValue?: string;
  placeholder?: string;
  title?: string;
  onChange: (text: string) => void;
  disabled?: boolean;
  unArrow?: boolean;
  style?: StyleProp<ViewStyle>;
}
/** A field in one line that opens a list of texts. */
export function ProductWeight({
  options = [],
  initValue = '',
  placeholder,
  title,
  onChange,
  disabled = false,
  unArrow = false,
  style,
}: ProductWeightProps) {
  // The list still marks the last choice when the field has been emptied.
  const [last, setLast] = useState(initValue);
  if (initValue && initValue !== last) setLast(initValue);
  const open = async () => {
    const chosen = await chooseFromSheet(
      title,
      options.map((text) => ({ label: text, value: text })),
      last,
    );
    if (chosen !== undefined) onChange(chosen);
  };
  return (
    <Touchable aria-label={title} disabled={disabled} onPress={() => void open()} style={[styles.field, style]}>
      <Text size="xs" color={initValue ? 'dark' : 'light_gray'} textAlign="right" numberOfLines={1} style={{ flex: 1 }}>
        {initValue || placeholder}
      </Text>
      {!unArrow && <Chevron />}
    </Touchable>
  );
}
