import { createContext, type ReactNode, useContext } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Text, Touchable } from '@/kit';
import { scaleSize } from '@/kit/units';
import * as theme from './theme';

interface Group {
  value: unknown;
  press: (value: unknown) => void;
}
const Chosen = createContext<Group>({ value: '', press: () => undefined });
const styles = StyleSheet.create({
  group: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: {
    width: '25%',
    minWidth: scaleSize(74),
    maxWidth: scaleSize(99),
    height: scaleSize(37),
    paddingHorizontal: scaleSize(5),
    marginTop: scaleSize(10),
  },
  box: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: theme.button_border_color,
    borderRadius: theme.border_radius,
  },
  active: { borderWidth: 0, backgroundColor: theme.primary_color },
});

interface CellProps {
  active?: boolean;
  onPress?: () => void;
  children?: ReactNode;
  role?: 'radio' | 'checkbox' | 'button';
}
/** One boxed option. */
export const Button = ({ active = false, onPress, children, role = 'button' }: CellProps) => (
  <Touchable
    role={role}
    aria-checked={role === 'button' ? undefined : active}
    onPress={() => onPress?.()}
    style={styles.cell}
  >
    <View style={[styles.box, active && styles.active]}>
      <Text size="xs" color={active ? 'white' : 'dark'} numberOfLines={2} textAlign="center">
        {children}
      </Text>
    </View>
  </Touchable>
);
interface GroupProps<V> {
  value?: V;
  onChange?: (value: V) => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}
/** Options of which one is chosen; its owner keeps which. */
export const RadioGroup = <V,>({ value, onChange, style, children }: GroupProps<V>) => (
  <Chosen.Provider value={{ value, press: (pressed) => onChange?.(pressed as V) }}>
    <View role="radiogroup" style={[styles.group, style]}>
      {children}
    </View>
  </Chosen.Provider>
);
/** One option of a group. It can't be cleared. */
export function RadioButton({ value, children }: { value: unknown; children?: ReactNode }) {
  const group = useContext(Chosen);
  const active = value === group.value;
  return (
    <Button role="radio" active={active} onPress={() => !active && group.press(value)}>
      {children}
    </Button>
  );
}
RadioButton.Group = RadioGroup;
RadioButton.Button = Button;
