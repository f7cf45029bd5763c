import type { RefObject } from 'react';
import type { View } from 'react-native';
import { captureRef } from 'react-native-view-shot';

/** To the system's share sheet where the browser has one, else as a download. */
export async function sharePicture(view: RefObject<View | null>, name: string): Promise<void> {
  const picture = await captureRef(view, { format: 'png', quality: 1, result: 'data-uri' });
  const file = new File([await (await fetch(picture)).blob()], `${name}.png`, { type: 'image/png' });
  if (navigator.canShare?.({ files: [file] })) {
    // Turned back by the user: that is no failure.
    await navigator.share({ files: [file] }).catch((error: unknown) => {
      if (!(error instanceof DOMException && error.name === 'AbortError')) throw error;
    });
    return;
  }
  const link = Object.assign(document.createElement('a'), { href: picture, download: file.name });
  link.click();
}
