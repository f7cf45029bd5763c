import { type AudioPlayer, createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { AppState, Platform } from 'react-native';

const players = new Map<number, AudioPlayer>();
/** An iPhone lets only music players sound in the background. */
export const canSound = (): boolean => Platform.OS !== 'ios' || AppState.currentState === 'active';
export const waitsForTouch = false;
/** `file`: what `require` gives for it. It sounds beside the music of other apps, and when the phone is set to silent. */
export async function playSound(file: number): Promise<void> {
  await setAudioModeAsync({ playsInSilentMode: true, interruptionMode: 'mixWithOthers', shouldPlayInBackground: true });
  const player = players.get(file) ?? createAudioPlayer(file, { keepAudioSessionActive: true });
  players.set(file, player);
  if (player.currentTime) await player.seekTo(0);
  player.play();
}
