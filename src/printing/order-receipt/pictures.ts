import { fetchHttpImages } from '@/platform/remotePictures';
import { fieldsOf, type PrintBillFormat } from './template';

/** The templates' own pictures by their addresses, as base64 text. No receipt prints them yet. */
export const printImageCache = new Map<string, string>();
export async function prefetchPrintImages(format: PrintBillFormat): Promise<void> {
  for (const { key, src } of fieldsOf(format)) {
    const isMissing = src && key.includes('custom_image') && !printImageCache.get(src);
    if (isMissing) printImageCache.set(src, await fetchHttpImages(src));
  }
}
