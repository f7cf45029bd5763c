import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Chevron, Text, Touchable } from '@/kit';
import { divider_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';

interface Props {
  title: string;
  content?: string;
  image?: ReactNode;
  IsShowRightIcon?: boolean;
  IsBorderBottom?: boolean;
  onChange?: () => void;
}
/** One thing that a customer has; a press leads to it. */
export function CardInfoItem({
  title,
  content,
  image,
  IsShowRightIcon = true,
  IsBorderBottom = true,
  onChange,
}: Props) {
  const row = [styles.row, IsBorderBottom && styles.line];
  const inside = (
    <>
      {image}
      <Text size="sm" color="dark" style={{ flexShrink: 0 }}>
        {title}
      </Text>
      <Text size="sm" color="dark" textAlign="right" numberOfLines={2} style={{ flex: 1 }}>
        {content}
      </Text>
      {IsShowRightIcon && <Chevron />}
    </>
  );
  if (!onChange) return <View style={row}>{inside}</View>;
  return (
    <Touchable onPress={onChange} style={row}>
      {inside}
    </Touchable>
  );
}
const styles = StyleSheet.create({
  row: { minHeight: scaleSize(50), flexDirection: 'row', alignItems: 'center', gap: 10 },
  line: { borderBottomWidth: StyleSheet.hairlineWidth, borderColor: divider_color },
});
