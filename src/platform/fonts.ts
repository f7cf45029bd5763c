import { Platform } from 'react-native';

/** What texts are written in; the system's own font on iPhones. */
export const fontFamily = Platform.select({
  android: 'Roboto',
  web: 'Roboto, "PingFang SC", "Noto Sans CJK SC", "Noto Sans SC", "Microsoft YaHei", sans-serif',
});
/** Of a bold figure, as a part of its size; those of iPhones are the widest. */
export const digitWidth = Platform.OS === 'ios' ? 0.68 : 0.61;
