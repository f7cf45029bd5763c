import { File } from 'expo-file-system';
import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';

const MAX_SIDE = 700;
/** A picture of the web as base64 text, no side longer than 700; "" when it can't be had. */
export async function fetchHttpImages(url: string): Promise<string> {
  const manipulation = ImageManipulator.manipulate(url);
  try {
    const original = await manipulation.renderAsync();
    const { width, height } = original;
    original.release();
    if (Math.max(width, height) > MAX_SIDE)
      manipulation.resize(width > height ? { width: MAX_SIDE } : { height: MAX_SIDE });
    const picture = await manipulation.renderAsync();
    const { uri, base64 = '' } = await picture.saveAsync({ format: SaveFormat.WEBP, compress: 1, base64: true });
    picture.release();
    new File(uri).delete();
    return base64;
  } catch {
    return '';
  } finally {
    manipulation.release();
  }
}
