import { setAudioModeAsync } from 'expo-audio';
import { Platform } from 'react-native';

let isSet = false;
/** Lets sounds be heard over the music of other apps, and also when the phone is set to silent. */
export async function makeAudible(): Promise<void> {
  if (isSet) return;
  await setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers', shouldPlayInBackground: true });
  // Android keeps the mode. Setting it again would switch the loudspeaker on, even during a call in another app.
  isSet = Platform.OS === 'android';
}
