import type { ComponentProps } from 'react';
import { Linking, Text as PlatformText, type TextStyle } from 'react-native';
import { colorOf, colorStyles, sizeOf, sizeStyles, textBase } from '@/kit/base/textTokens';
import * as theme from './theme';

const sizes = sizeStyles({
  h1: theme.font_size_h1,
  h2: theme.font_size_h2,
  h3: theme.font_size_h3,
  h4: theme.font_size_h4,
  sm: theme.font_size_sm,
  md: theme.font_size,
  normal: theme.font_size,
  inherit: undefined,
});
const colors = colorStyles({
  dark: theme.font_color_dark,
  grey: theme.font_color_grey,
  primary: theme.primary_color,
  light: theme.font_color_light,
  error: theme.error_color,
  warning: theme.warning_color,
  info: theme.info_color,
  inherit: undefined,
});

export interface TextProps extends ComponentProps<typeof PlatformText> {
  size?: keyof typeof sizes | number;
  color?: keyof typeof colors | (string & {});
  fontWeight?: TextStyle['fontWeight'];
  lineHeight?: number;
  /** A press calls this number. */
  tel?: string;
}
/** The in-house kit's text; without inputs it looks like the text around it. */
export const DefaultText = ({
  size = 'inherit',
  color = 'inherit',
  fontWeight,
  lineHeight,
  tel,
  style,
  ...rest
}: TextProps) => (
  <PlatformText
    onPress={tel ? () => void Linking.openURL(`tel:${tel}`).catch(() => undefined) : undefined}
    {...rest}
    style={[
      textBase,
      Boolean(fontWeight) && { fontWeight },
      Boolean(lineHeight) && { lineHeight },
      sizeOf(sizes, size),
      colorOf(colors, color),
      style,
    ]}
  />
);
