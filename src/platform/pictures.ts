import {
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker';
import { type Redrawing, redrawn } from './redrawn';

/** A picture that lies on the device. */
export interface Photo {
  uri: string;
  fileName?: string;
  /** Bytes. */
  fileSize?: number;
  /** MIME type. */
  type?: string;
  width: number;
  height: number;
}
/** The longest side of a picture that is made smaller. */
const MOST = 1000;

async function save({ uri, type: was }: Pick<Photo, 'uri' | 'type'>, change: Pick<Redrawing, 'part' | 'size'>) {
  const type = was === 'image/png' ? was : 'image/jpeg';
  return { ...(await redrawn(uri, { ...change, type, quality: 0.9 })), type };
}
async function smaller(photo: Photo): Promise<Photo> {
  const { width, height, type, fileName } = photo;
  const scale = Math.min(MOST / Math.max(width, height), 1);
  // iPhones have a kind of their own, which other devices don't show.
  if (scale === 1 && !/hei[cf]/i.test(type ?? '')) return photo;
  const side = (length: number) => Math.max(Math.round(length * scale), 1);
  const made = await save(photo, { size: { width: side(width), height: side(height) } });
  return { ...made, fileName: made.type === type ? fileName : fileName?.replace(/(\.\w+)?$/, '.jpg') };
}
/** Cuts a rectangle out of a picture. */
export const cutPicture = (
  picture: Pick<Photo, 'uri' | 'type'>,
  part: NonNullable<Redrawing['part']>,
): Promise<Photo> => save(picture, { part });

const photosOf = async ({ assets }: ImagePickerResult, shrink: boolean): Promise<Photo[]> => {
  const photos = (assets ?? []).map(({ uri, fileName, fileSize, mimeType, width, height }) => ({
    uri,
    fileName: fileName ?? undefined,
    fileSize,
    type: mimeType,
    width,
    height,
  }));
  // Browsers let other files through, and some that only bear the name of a picture.
  if (photos.some(({ width }) => !width)) throw new Error('Not a picture');
  if (!shrink) return photos;
  const made: Photo[] = [];
  for (const photo of photos) made.push(await smaller(photo)); // each takes 50 MB meanwhile: phones end an app that opens nine
  return made;
};
interface PickOptions {
  /** Makes large pictures smaller. */
  shrink: boolean;
}
/** Nothing when the user turned back; fails when something else than a picture was chosen. */
export const pickPhotos = async ({ limit, shrink }: PickOptions & { limit: number }): Promise<Photo[]> =>
  photosOf(
    await launchImageLibraryAsync({
      mediaTypes: ['images'],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
    }),
    shrink,
  );
/** The first time an iPhone asks whether the app may use the camera. */
export const takePhoto = async ({ shrink }: PickOptions): Promise<Photo[]> =>
  (await requestCameraPermissionsAsync()).granted
    ? photosOf(await launchCameraAsync({ mediaTypes: ['images'] }), shrink)
    : [];
