import { type ComponentProps, memo } from 'react';
import { type DimensionValue, View as PlatformView, type ViewStyle } from 'react-native';
import { Touchable } from '../Touchable';
import { scaleSize } from '../units';

/** A design size; texts such as "100%" stay as they are. */
type Length = DimensionValue;
const plainProps = [
  'flex',
  'flexDirection',
  'flexWrap',
  'alignContent',
  'borderRadius',
  'backgroundColor',
] as const satisfies readonly (keyof ViewStyle)[];
const scaledProps = {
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
type Layout = Pick<ViewStyle, (typeof plainProps)[number]> & {
  /** Along the main axis. */
  justify?: ViewStyle['justifyContent'];
  /** Across it. */
  align?: ViewStyle['alignItems'];
} & { [K in keyof typeof scaledProps]?: Length };
export interface ViewProps extends Omit<ComponentProps<typeof PlatformView>, keyof Layout>, Layout {
  /** Makes it a button that dims while it is pressed. */
  onPress?: () => void;
  disabled?: boolean;
}

const scaledLength = (value: Length): Length =>
  value !== null && Number.isFinite(Number(value)) ? scaleSize(Number(value)) : value;

/** The layout of a box as inputs. 0 and "" set nothing. */
export const View = memo(function View({ justify, align, style, onPress, disabled, ...props }: ViewProps) {
  const layout: Record<string, unknown> = {};
  const rest: Record<string, unknown> = {};
  if (justify) layout.justifyContent = justify;
  if (align) layout.alignItems = align;
  for (const [name, value] of Object.entries(props)) {
    if ((plainProps as readonly string[]).includes(name)) {
      if (value) layout[name] = value;
    } else if (name in scaledProps) {
      if (value) layout[scaledProps[name as keyof typeof scaledProps]] = scaledLength(value as Length);
    } else rest[name] = value;
  }
  return onPress ? (
    <Touchable {...rest} disabled={disabled} onPress={onPress} style={[layout, style]} />
  ) : (
    <PlatformView {...rest} style={[layout, style]} />
  );
});
