const VOICES_TIMEOUT = 1000;
const speaksChinese = () => speechSynthesis.getVoices().some(({ lang }) => /^(zh|cmn)/i.test(lang));
let voicesLoading: Promise<unknown> | undefined;

/** Some browsers have no voice, or none for Chinese. They load theirs a little after the page. */
export async function hasVoice(): Promise<boolean> {
  if (!('speechSynthesis' in globalThis)) return false;
  if (speaksChinese()) return true;
  voicesLoading ??= new Promise((resolve) => {
    speechSynthesis.addEventListener('voiceschanged', resolve, { once: true });
    setTimeout(resolve, VOICES_TIMEOUT);
  });
  await voicesLoading;
  return speaksChinese();
}
/** Hands the text over; texts are spoken one after another. */
export function speak(text: string, onError: (error: Error) => void): void {
  const speech = new SpeechSynthesisUtterance(text);
  speech.lang = 'zh-CN';
  speech.onerror = ({ error }) => onError(new Error(error));
  speechSynthesis.speak(speech);
}
export const openAddress = (address: string): void => void open(address, '_blank', 'noopener');
