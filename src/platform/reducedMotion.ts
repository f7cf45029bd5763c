import { AccessibilityInfo } from 'react-native';

let reduced = false;
const set = (on: boolean) => void (reduced = on);
AccessibilityInfo.isReduceMotionEnabled().then(set, () => undefined);
AccessibilityInfo.addEventListener('reduceMotionChanged', set);
/** Whether the user asked the device to move less: then nothing moves. */
export const prefersReducedMotion = (): boolean => reduced;
