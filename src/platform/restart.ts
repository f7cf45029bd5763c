import { reloadAsync } from 'expo-updates';
import { AppState, Dimensions } from 'react-native';

/** The app starts anew. */
export const restartApp = (): void => void reloadAsync();

/** All lengths and texts are made for these. */
const made = Dimensions.get('window');
let left = false;
let windows = 0;
/**
 * Who comes back begins anew when the sizes of the phone, or of its texts, were changed in its settings, and in another
 * window: Android opens one for an app that was swiped away and goes on. The phone's voice has left with the former.
 */
export function restartOnReturn(): () => void {
  windows += 1;
  const look = () => {
    const { fontScale, scale } = Dimensions.get('window');
    const isOther = windows > 1 || fontScale !== made.fontScale || scale !== made.scale;
    // Without "left" a phone that corrects itself at the start would begin again and again.
    if (isOther && left && AppState.currentState === 'active') restartApp();
  };
  const watches = [
    Dimensions.addEventListener('change', look),
    AppState.addEventListener('change', (state) => {
      left ||= state !== 'active';
      look();
    }),
  ];
  look();
  return () => watches.forEach((watch) => watch.remove());
}
