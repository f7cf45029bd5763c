// The line above rows or figures: their days at the left, their place at the right.
import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, Text, Touchable } from '@/kit';
import { dark_color, divider_color } from '@/kit/colors';

export const Toolbar = ({ children }: { children: ReactNode }) => <View style={styles.strip}>{children}</View>;
interface Props {
  label: string;
  chosen: string;
  /** Absent: it is only read. */
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}
/** A press chooses something else. */
export const ToolbarChoice = ({ label, chosen, onPress, style }: Props) => (
  <Touchable
    aria-label={`${label} ${chosen}`.trim()}
    disabled={!onPress}
    onPress={onPress}
    style={[styles.choice, style]}
  >
    <Text size="xs" color="dark" numberOfLines={1} style={{ flexShrink: 1 }}>
      {chosen || label}
    </Text>
    {onPress && (
      <View>
        <Icon name="down" size={14} color={dark_color} />
      </View>
    )}
  </Touchable>
);
/** White columns right below a white strip, or below its tabs: a line sets them off. */
export const belowToolbar = { borderTopWidth: 1, borderColor: divider_color };
/** "2026-12-17 ~ 2026-12-23", or one day. */
export const daysText = (from: string, to: string): string => (from === to ? to : from && `${from} ~ ${to}`);

const styles = StyleSheet.create({
  strip: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 10 },
  choice: { minHeight: 40, flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
});
