import { type AudioPlayer, createAudioPlayer } from 'expo-audio';
import { AppState, Platform } from 'react-native';
import { makeAudible } from './audioMode';

const players = new Map<number, AudioPlayer>();
/** An iPhone lets only music players sound in the background. */
export const canSound = (): boolean => Platform.OS !== 'ios' || AppState.currentState === 'active';
export const waitsForTouch = false;
/** `file`: what `require` gives for it. */
export async function playSound(file: number): Promise<void> {
  await makeAudible();
  const player = players.get(file) ?? createAudioPlayer(file, { keepAudioSessionActive: true });
  players.set(file, player);
  if (player.currentTime) await player.seekTo(0);
  player.play();
}
