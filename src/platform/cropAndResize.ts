import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import { sizeOfFile } from './filePart';

export interface Size {
  width: number;
  height: number;
}
/** A part of the picture, the whole one in another size, or both. */
export interface Redrawing {
  part?: Size & { x: number; y: number };
  size?: Size;
  type: 'image/png' | 'image/jpeg';
  quality: number;
}
interface SavedPicture extends Size {
  uri: string;
  fileSize?: number;
}
/** A changed picture, in a file of its own. */
export async function redrawPicture(source: string, { part, size, type, quality }: Redrawing): Promise<SavedPicture> {
  const manipulation = ImageManipulator.manipulate(source);
  try {
    if (part) manipulation.crop({ originX: part.x, originY: part.y, width: part.width, height: part.height });
    if (size) manipulation.resize(size);
    const picture = await manipulation.renderAsync();
    try {
      const format = type === 'image/png' ? SaveFormat.PNG : SaveFormat.JPEG;
      const { uri, width, height } = await picture.saveAsync({ format, compress: quality });
      return { uri, width, height, fileSize: await sizeOfFile(uri) };
    } finally {
      picture.release();
    }
  } finally {
    manipulation.release();
  }
}
