import { pinyin } from 'pinyin-pro';

/** The initials of a name, by which goods and brands are also found. */
export const shorthandOf = (name: string): string =>
  pinyin(name, { pattern: 'first', toneType: 'none', separator: '' });
