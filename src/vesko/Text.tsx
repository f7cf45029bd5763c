import { Linking } from 'react-native';
import { Text, type TextProps as KitProps } from '@/kit';
import * as theme from './theme';

const sizes = {
  h1: theme.font_size_h1,
  h2: theme.font_size_h2,
  h3: theme.font_size_h3,
  h4: theme.font_size_h4,
  sm: theme.font_size_sm,
  md: theme.font_size,
  normal: theme.font_size,
  inherit: 'inherit',
} as const;
const colors = {
  dark: theme.font_color_dark,
  grey: theme.font_color_grey,
  primary: theme.primary_color,
  light: theme.font_color_light,
  error: theme.error_color,
  warning: theme.warning_color,
  info: theme.info_color,
  inherit: false,
} as const;

export interface VeskoTextProps extends Omit<KitProps, 'size' | 'color'> {
  size?: keyof typeof sizes | number;
  color?: keyof typeof colors | (string & {});
  /** A press calls this number. */
  tel?: string;
}
/** The kit's text; without props it looks like the text around it. */
export const DefaultText = ({ size = 'inherit', color = 'inherit', tel, ...rest }: VeskoTextProps) => (
  <Text
    onPress={tel ? () => void Linking.openURL(`tel:${tel}`).catch(() => undefined) : undefined}
    {...rest}
    size={typeof size === 'number' ? size : sizes[size]}
    color={color in colors ? colors[color as keyof typeof colors] : color}
  />
);
