import { PixelRatio } from 'react-native';
import { Text, type TextProps } from '@/kit';
import { font_size_xs } from '@/kit/fontSizes';
import { digitWidth } from '@/platform/fonts';

/**
 * The width of a bold figure with its unit: points, commas and most letters are narrow, Chinese characters wide. It
 * grows with the text size that is set on the phone.
 */
export const figureWidth = (text: string, size = font_size_xs): number => {
  const count = (signs: RegExp) => text.match(signs)?.length ?? 0;
  const letters = count(/[a-ln-vx-z]/g) * (0.57 - digitWidth) + count(/[mw]/g) * (0.9 - digitWidth);
  const signs = text.length * digitWidth + letters - count(/[,.]/g) * 0.3 + count(/[^\0-\xff]/g) * (1.01 - digitWidth);
  return size * PixelRatio.getFontScale() * signs;
};

interface FigureProps extends TextProps {
  text: string;
  room: number;
  size: number;
}
/** A figure is never cut: a long one is written smaller. */
export const Figure = ({ text, room, size, ...style }: FigureProps) => (
  <Text color="dark" size={Math.min(size, room / figureWidth(text, 1))} {...style}>
    {text}
  </Text>
);
