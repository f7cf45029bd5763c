import type { Downloaded } from './downloadImage';
import { shareOrDownload } from './shareOrDownload';

export function DownloadImage(address: string, name: string): Promise<Downloaded> | null {
  if (!address) return null;
  return fetch(address).then(async (response) => {
    if (response.ok) {
      const picture = await response.blob();
      const kind = picture.type.split('/')[1]?.replace(/\W.*/, '').replace('jpeg', 'jpg') || 'jpg';
      await shareOrDownload([new File([picture], `${name}.${kind}`, { type: picture.type })]);
    }
    return { statusCode: response.status };
  });
}
