import { Platform, StyleSheet, type TextStyle } from 'react-native';
import { fontFamily } from '@/platform/fonts';

/** What every text begins with: figures of one width, no extra space around the letters. */
export const textBase = StyleSheet.create({
  text: {
    includeFontPadding: false,
    fontWeight: '400',
    fontVariant: ['tabular-nums'],
    fontFamily,
    // Browsers take a factor; on phones the fonts' own line height serves.
    ...(Platform.OS === 'web' && { lineHeight: '1.42' as unknown as number }),
  },
}).text;

/** Styles by token, made once: a screen draws hundreds of texts. "inherit" as an undefined entry sets nothing. */
export const sizeStyles = <K extends string>(table: Record<K, number | undefined>) =>
  StyleSheet.create(mapValues(table, (fontSize): TextStyle => (fontSize === undefined ? {} : { fontSize })));
export const colorStyles = <K extends string>(table: Record<K, string | undefined>) =>
  StyleSheet.create(mapValues(table, (color): TextStyle => (color === undefined ? {} : { color })));
// Many systems have no medium Chinese font and draw 500 as running text; React Native does so on Android with all below
// 700, where a text names its font.
const standingOut: TextStyle = { fontWeight: Platform.OS === 'android' ? '700' : '600' };
const weightStyles = StyleSheet.create({
  normal: { fontWeight: 'normal' },
  bold: { fontWeight: 'bold' },
  400: { fontWeight: '400' },
  500: standingOut,
  600: standingOut,
  700: { fontWeight: '700' },
});

const mapValues = <K extends string, V, R>(table: Record<K, V>, convert: (value: V) => R): Record<K, R> =>
  Object.fromEntries(Object.entries<V>(table).map(([key, value]) => [key, convert(value)])) as Record<K, R>;

type Styles = Readonly<Record<string, TextStyle>>;
/** The style of a token; any other value is the size or colour itself. */
export const sizeOf = (styles: Styles, size: string | number): TextStyle =>
  styles[size] ?? { fontSize: size as number };
export const weightOf = (weight: NonNullable<TextStyle['fontWeight']>): TextStyle =>
  (weightStyles as Styles)[weight] ?? { fontWeight: weight };
export const colorOf = (styles: Styles, color: string): TextStyle => styles[color] ?? { color };
