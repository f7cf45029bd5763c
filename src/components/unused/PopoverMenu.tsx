import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from '@/kit';
import { Popover } from '@/vesko/Popover';

const styles = StyleSheet.create({ trigger: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 } });
export interface MenuOption<V = string> {
  label: string;
  value: V;
  disabled?: boolean;
}
interface PopoverMenuProps<V> {
  options: readonly MenuOption<V>[];
  selected?: V;
  onPress: (value: V) => void;
  /** What opens it; without it the chosen option's label. */
  triggerContainer?: ReactNode;
}
function Menu<V>({ options, selected, onPress, triggerContainer }: PopoverMenuProps<V>) {
  return (
    <Popover
      overlay={options.map(({ label, value, disabled = false }) => (
        <Popover.Item
          key={String(value)}
          noBorder
          selected={value === selected}
          // A disabled option closes the menu and does nothing.
          onPress={() => !disabled && onPress(value)}
        >
          <Text size="xxs" color={disabled ? 'light' : value === selected ? 'primary' : 'dark'}>
            {label}
          </Text>
        </Popover.Item>
      ))}
    >
      {triggerContainer ?? (
        <View style={styles.trigger}>
          <Text size="xxs" color="dark">
            {options.find(({ value }) => value === selected)?.label}
          </Text>
          <Icon name="down" size={14} />
        </View>
      )}
    </Popover>
  );
}
/** Options that drop from what shows the chosen one. */
export const PopoverMenu = memo(Menu) as typeof Menu;
