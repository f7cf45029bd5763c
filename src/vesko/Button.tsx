import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { Text, Touchable } from '@/kit';
import { DIVIDER_WIDTH, scaleSize } from '@/kit/units';
import * as theme from './theme';

const fills = { primary: theme.primary_color, error: theme.error_color, warning: theme.warning_color, ghost: '#fff' };
const disabledColor = 'rgb(187,187,187)';
const sizes = {
  lg: { height: scaleSize(45), borderRadius: scaleSize(22.5) },
  md: { height: scaleSize(37), borderRadius: scaleSize(18.5) },
  sm: {
    minWidth: scaleSize(100),
    paddingHorizontal: scaleSize(11),
    height: scaleSize(37),
    borderRadius: scaleSize(18.5),
  },
  xs: { alignSelf: 'flex-start', paddingHorizontal: scaleSize(11), height: scaleSize(25), borderRadius: 13 },
} satisfies Record<string, ViewStyle>;
const lifts = { lg: [4, 3.5], md: [2, 2.5], sm: [1.5, 4.5], xs: undefined } as const;

export interface ButtonProps {
  type?: keyof typeof fills;
  size?: keyof typeof sizes;
  shadow?: boolean;
  disabled?: boolean;
  onPress?: () => void;
  children?: ReactNode;
}
const shadowOf = (type: string, disabled: boolean, size: keyof typeof sizes): ViewStyle | undefined => {
  const lift = lifts[size];
  if (!lift) return undefined;
  const [color, opacity] = disabled
    ? [disabledColor, 0.5]
    : type === 'primary'
      ? ['#4C9673', 0.63]
      : type === 'ghost'
        ? ['rgb(221, 221, 221)', 0.61]
        : [undefined, undefined];
  return {
    shadowColor: color,
    shadowOpacity: opacity,
    shadowOffset: { width: 0, height: scaleSize(lift[0]) },
    shadowRadius: scaleSize(lift[1]),
    elevation: 3,
  };
};
/** A pill with a label. */
export const Button = ({
  type = 'primary',
  size = 'md',
  shadow = false,
  disabled = false,
  onPress,
  children,
}: ButtonProps) => (
  <Touchable
    disabled={disabled}
    onPress={onPress}
    hitSlop={size === 'xs' ? 9 : 3}
    pressed={{ opacity: 0.8 }}
    style={[
      styles.button,
      sizes[size],
      { backgroundColor: disabled ? disabledColor : fills[type] },
      type === 'ghost' && !disabled && styles.ghost,
      shadow && shadowOf(type, disabled, size),
    ]}
  >
    <Text
      size={size === 'lg' || size === 'md' ? 'md' : 'xs'}
      color={type === 'ghost' && !disabled ? 'grey' : 'white'}
      numberOfLines={1}
    >
      {children}
    </Text>
  </Touchable>
);

export interface GroupAction {
  text: string;
  onPress?: () => void;
  type?: string;
  disabled?: boolean;
}
const rounds: Readonly<Record<string, string>> = {
  primary: theme.primary_color,
  error: theme.error_color,
  warning: theme.warning_color,
  gray: theme.grey_color,
};
/** Actions side by side: one pill of them, or a bar across the page. */
export const ButtonGroup = ({ actions, type }: { actions: readonly GroupAction[]; type?: 'round' | (string & {}) }) =>
  type === 'round' ? (
    <View style={styles.round}>
      {actions.map((action) => (
        <Touchable
          key={action.text}
          disabled={action.disabled}
          onPress={action.onPress}
          style={[
            styles.part,
            { backgroundColor: rounds[action.type ?? ''] ?? theme.primary_color, opacity: action.disabled ? 0.5 : 1 },
          ]}
        >
          <Text size="xs" color="white" textAlign="center">
            {action.text}
          </Text>
        </Touchable>
      ))}
    </View>
  ) : (
    <View style={styles.flat}>
      {actions.map((action, at) => (
        <Touchable
          key={action.text}
          onPress={action.onPress}
          pressed={{ backgroundColor: theme.bottom_border_color }}
          style={[styles.flatPart, at > 0 && styles.line]}
        >
          <Text size="xs" color={action.type}>
            {action.text}
          </Text>
        </Touchable>
      ))}
    </View>
  );

const styles = StyleSheet.create({
  button: { alignItems: 'center', justifyContent: 'center' },
  ghost: { borderWidth: 1, borderColor: theme.button_border_color },
  round: { flexDirection: 'row', height: scaleSize(37), borderRadius: scaleSize(18.5), overflow: 'hidden' },
  part: {
    minWidth: scaleSize(70),
    paddingHorizontal: 8,
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
  },
  flat: {
    flexDirection: 'row',
    width: '100%',
    height: scaleSize(45),
    backgroundColor: '#fff',
    borderTopWidth: DIVIDER_WIDTH,
    borderTopColor: theme.bottom_border_color,
  },
  flatPart: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  line: { borderLeftWidth: DIVIDER_WIDTH, borderLeftColor: theme.bottom_border_color },
});
