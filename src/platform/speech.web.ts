const SOON = 1000;
const speaksChinese = () => speechSynthesis.getVoices().some(({ lang }) => /^(zh|cmn)/i.test(lang));
let loaded: Promise<unknown> | undefined;

/** Some browsers have no voice, or none for Chinese. They load theirs a little after the page. */
export async function hasVoice(): Promise<boolean> {
  if (!('speechSynthesis' in globalThis)) return false;
  if (speaksChinese()) return true;
  loaded ??= new Promise((done) => {
    speechSynthesis.addEventListener('voiceschanged', done, { once: true });
    setTimeout(done, SOON);
  });
  await loaded;
  return speaksChinese();
}
/** Hands the text over; texts are spoken one after another. */
export function speak(text: string, failed: (error: Error) => void): void {
  const speech = new SpeechSynthesisUtterance(text);
  speech.lang = 'zh-CN';
  speech.onerror = ({ error }) => failed(new Error(error));
  speechSynthesis.speak(speech);
}
export const openAddress = (address: string): void => void open(address, '_blank', 'noopener');
