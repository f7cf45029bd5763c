import { Platform } from 'react-native';
import { appWindow } from './window';

const short = Math.min(appWindow.width, appWindow.height);
const long = Math.max(appWindow.width, appWindow.height);

/** A home indicator in place of the home button: these phones are more than twice as long as wide. */
export const isIphoneXAfter = (): boolean => Platform.OS === 'ios' && long > 2 * short;
export const isIphoneProMax = (): boolean => isIphoneXAfter() && short >= 428;
/** Of a page on a phone held upright, however it was held at the start. */
export const phoneWidth = short;
export const isAndroid = Platform.OS === 'android';
