import html2canvas from 'html2canvas';
import type { View } from 'react-native';
import { handOver } from './handOver';

/** Some browsers draw no more points than that: a very high view gets smaller signs instead. */
const MOST = 16_000_000;
async function pictureOf(view: HTMLElement, others: readonly unknown[]): Promise<Blob> {
  const scale = Math.min(devicePixelRatio, Math.sqrt(MOST / (view.scrollWidth * view.scrollHeight)));
  const ignoreElements = (element: Element) => element !== view && others.includes(element);
  const canvas = await html2canvas(view, { useCORS: true, scale, ignoreElements });
  const picture = await new Promise<Blob | null>((done) => canvas.toBlob(done, 'image/png'));
  if (!picture?.size) throw new Error('The picture is empty');
  return picture;
}
/** To the system's share sheet where the browser has one, else as downloads. */
export async function sharePictures(views: readonly (View | null)[], name: string): Promise<void> {
  const files: File[] = [];
  for (const [at, view] of views.entries()) {
    const picture = await pictureOf(view as unknown as HTMLElement, views);
    files.push(new File([picture], `${name}${views.length > 1 ? `-${at + 1}` : ''}.png`, { type: 'image/png' }));
  }
  await handOver(files);
}
