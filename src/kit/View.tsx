import { type ComponentProps, memo } from 'react';
import { type DimensionValue, View as PlatformView, type ViewStyle } from 'react-native';
import { Press } from './base/Press';
import { scaleSize } from './units';

/** A design size; texts such as "100%" stay as they are. */
type Length = DimensionValue;
const plain = [
  'flex',
  'flexDirection',
  'flexWrap',
  'alignContent',
  'borderRadius',
  'backgroundColor',
] as const satisfies readonly (keyof ViewStyle)[];
const scaled = {
  paddingHorizontal: 'paddingHorizontal',
  paddingVertical: 'paddingVertical',
  marginHorizontal: 'marginHorizontal',
  marginVertical: 'marginVertical',
  top: 'marginTop',
  bottom: 'marginBottom',
  left: 'marginLeft',
  right: 'marginRight',
  width: 'width',
  height: 'height',
} as const;
type Layout = Pick<ViewStyle, (typeof plain)[number]> & {
  /** Along the main axis. */
  justify?: ViewStyle['justifyContent'];
  /** Across it. */
  align?: ViewStyle['alignItems'];
} & { [K in keyof typeof scaled]?: Length };
export interface ViewProps extends Omit<ComponentProps<typeof PlatformView>, keyof Layout>, Layout {
  /** Makes it a button that dims while it is pressed. */
  onPress?: () => void;
  disabled?: boolean;
}

const scaledLength = (value: Length): Length =>
  value !== null && Number.isFinite(Number(value)) ? scaleSize(Number(value)) : value;

/** The layout of a box as inputs. 0 and "" set nothing. */
export const View = memo(function View({ justify, align, style, onPress, disabled, ...props }: ViewProps) {
  const look: Record<string, unknown> = {};
  const rest: Record<string, unknown> = {};
  if (justify) look.justifyContent = justify;
  if (align) look.alignItems = align;
  for (const [name, value] of Object.entries(props)) {
    if ((plain as readonly string[]).includes(name)) {
      if (value) look[name] = value;
    } else if (name in scaled) {
      if (value) look[scaled[name as keyof typeof scaled]] = scaledLength(value as Length);
    } else rest[name] = value;
  }
  return onPress ? (
    <Press {...rest} disabled={disabled} onPress={onPress} style={[look, style]} />
  ) : (
    <PlatformView {...rest} style={[look, style]} />
  );
});
