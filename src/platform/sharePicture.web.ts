import html2canvas from 'html2canvas';
import type { RefObject } from 'react';
import type { View } from 'react-native';

/** Browsers give no picture of more: a long order gets smaller signs instead. */
const HIGHEST = 16_000;
async function pictureOf(view: HTMLElement): Promise<Blob> {
  const scale = Math.min(devicePixelRatio, HIGHEST / view.scrollHeight);
  const canvas = await html2canvas(view, { useCORS: true, scale });
  const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/png'));
  if (!picture?.size) throw new Error('The picture is empty');
  return picture;
}
/** To the system's share sheet where the browser has one, else as a download. */
export async function sharePicture(view: RefObject<View | null>, name: string): Promise<void> {
  const file = new File([await pictureOf(view.current as unknown as HTMLElement)], `${name}.png`, {
    type: 'image/png',
  });
  if (navigator.canShare?.({ files: [file] })) {
    // Turned back by the user: that is no failure.
    await navigator.share({ files: [file] }).catch((error: unknown) => {
      if (!(error instanceof DOMException && error.name === 'AbortError')) throw error;
    });
    return;
  }
  const href = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href, download: file.name }).click();
  setTimeout(() => URL.revokeObjectURL(href), 60_000);
}
