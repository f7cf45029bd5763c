import { reloadAsync } from 'expo-updates';
import { AppState, Dimensions } from 'react-native';

/** The app starts anew. */
export const restartApp = (): void => void reloadAsync();

/** All lengths and texts are made for these. */
const made = Dimensions.get('window');
let left = false;
/** Whoever has changed the sizes of the phone, or of its texts, in its settings begins anew on his return. */
export function restartForSizes(): () => void {
  const look = () => {
    const { fontScale, scale } = Dimensions.get('window');
    const isOther = fontScale !== made.fontScale || scale !== made.scale;
    // Without that a phone which corrects itself at the start would begin again and again.
    if (isOther && left && AppState.currentState === 'active') restartApp();
  };
  const watches = [
    Dimensions.addEventListener('change', look),
    AppState.addEventListener('change', (state) => {
      left ||= state !== 'active';
      look();
    }),
  ];
  return () => watches.forEach((watch) => watch.remove());
}
