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
interface Drawn extends Size {
  uri: string;
  fileSize?: number;
}
/** A changed picture, in a file of its own. */
export async function redrawn(from: string, { part, size, type, quality }: Redrawing): Promise<Drawn> {
  const work = ImageManipulator.manipulate(from);
  try {
    if (part) work.crop({ originX: part.x, originY: part.y, width: part.width, height: part.height });
    if (size) work.resize(size);
    const picture = await work.renderAsync();
    try {
      const format = type === 'image/png' ? SaveFormat.PNG : SaveFormat.JPEG;
      const { uri, width, height } = await picture.saveAsync({ format, compress: quality });
      return { uri, width, height, fileSize: await sizeOfFile(uri) };
    } finally {
      picture.release();
    }
  } finally {
    work.release();
  }
}
