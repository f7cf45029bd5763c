import { Platform } from 'react-native';
import { appWindow } from '@/platform/windowSize';

const shortSide = Math.min(appWindow.width, appWindow.height);
const longSide = Math.max(appWindow.width, appWindow.height);

/** A home indicator in place of the home button: these phones are more than twice as long as wide. */
export const isIphoneXAfter = (): boolean => Platform.OS === 'ios' && longSide > 2 * shortSide;
export const isIphoneProMax = (): boolean => isIphoneXAfter() && shortSide >= 428;
/** Of a page on a phone held upright, however it was held at the start. */
export const phoneWidth = shortSide;
export const isAndroid = Platform.OS === 'android';
