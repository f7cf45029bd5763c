import { Platform } from 'react-native';

/** What texts are written in; the system's own font on iPhones. */
export const fontFamily = Platform.select({
  android: 'Roboto',
  web: 'Roboto, "PingFang SC", "Noto Sans CJK SC", "Noto Sans SC", "Microsoft YaHei", sans-serif',
});
/** Of a bold digit, as a part of its size. Apple's fonts have the widest, in browsers, too. */
export const digitWidth = Platform.OS === 'android' ? 0.61 : 0.68;
