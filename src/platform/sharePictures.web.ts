import type { Size } from '@/platform/cropAndResize';
import { shareOrDownload } from './shareOrDownload';
import type { savePicture as save, sharePictures as onPhones } from './sharePictures';

/** Some browsers draw no more points than that: a very high view gets smaller characters instead. */
const MAX_PIXELS = 16_000_000;
async function pictureOf(view: HTMLElement, others: readonly unknown[], maxSize?: Size): Promise<Blob> {
  const { scrollWidth: width, scrollHeight: height } = view;
  const density = Math.max(devicePixelRatio, 2); // also on a coarse screen: it may be looked at on a phone
  const limit = maxSize ? Math.min(maxSize.width / width, maxSize.height / height) : density;
  const scale = Math.min(density, limit, Math.sqrt(MAX_PIXELS / (width * height)));
  const ignoreElements = (element: Element) => element !== view && others.includes(element);
  const { default: html2canvas } = await import('html2canvas-pro');
  const canvas = await html2canvas(view, { useCORS: true, scale, ignoreElements });
  const picture = await new Promise<Blob | null>((resolve) =>
    canvas.toBlob(resolve, maxSize ? 'image/jpeg' : 'image/png', 1),
  );
  if (!picture?.size) throw new Error('The picture is empty');
  return picture;
}
/** To the system's share sheet where the browser has one, otherwise as downloads. */
export const sharePictures: typeof onPhones = async (views, name, maxSize, onReady) => {
  const files: File[] = [];
  for (const [at, view] of views.entries()) {
    const picture = await pictureOf(view as unknown as HTMLElement, views, maxSize);
    const kind = maxSize ? 'jpg' : 'png';
    files.push(new File([picture], `${name}${views.length > 1 ? `-${at + 1}` : ''}.${kind}`, { type: picture.type }));
  }
  onReady?.();
  return shareOrDownload(files);
};
export const savePicture: typeof save = undefined;
