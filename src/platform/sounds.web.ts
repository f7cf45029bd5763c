import { Asset } from 'expo-asset';

let speaker: AudioContext | undefined;
const wake = () => void speaker?.resume();
/** Browsers keep a page silent until somebody has touched it. */
export function canSound(): boolean {
  if (!speaker) {
    speaker = new AudioContext();
    for (const touch of ['pointerup', 'keydown']) document.addEventListener(touch, wake, true);
  }
  if (speaker.state !== 'running' && navigator.userActivation?.hasBeenActive) wake(); // after a phone call, for example
  return speaker.state === 'running';
}
export const waitsForTouch = true;
const sounds = new Map<number, AudioBuffer>();
/** In a rush the next order comes before the sound has ended: it starts again, as on phones. */
const playing = new Map<number, AudioBufferSourceNode>();
/** `file`: what `require` gives for it. */
export async function playSound(file: number): Promise<void> {
  if (!speaker) throw new Error('silent');
  let sound = sounds.get(file);
  if (!sound) {
    const response = await fetch(Asset.fromModule(file).uri);
    sound = await speaker.decodeAudioData(await response.arrayBuffer());
    sounds.set(file, sound);
  }
  const source = speaker.createBufferSource();
  source.buffer = sound;
  source.connect(speaker.destination);
  playing.get(file)?.stop();
  playing.set(file, source);
  source.start();
}
