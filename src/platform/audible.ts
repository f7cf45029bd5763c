import { setAudioModeAsync } from 'expo-audio';

/** Sounds are heard beside the music of other apps, and when the phone is set to silent. */
export const beAudible = (): Promise<void> =>
  setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers', shouldPlayInBackground: true });
