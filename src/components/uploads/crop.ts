import { getUuid } from '@/core/uuid';
import type { ImageItem } from './ImageUploader';

/** 4:3, 1:1, 16:9, or as it is. */
export const SHAPE_AS_IT_IS = 3;
/** A picture as the crop page takes it: one just picked, or one that the screen holds already. */
export const cropRequest = <I extends ImageItem>(image: I) => {
  const address = image.originalRate || image.src || image.uri || '';
  return {
    ...image,
    uri: address,
    originalRate: address,
    cropRect: {},
    fourThreeRate: '',
    oneOneRate: '',
    sixtyNineRate: '',
    rateIndex: image.rateIndex ?? SHAPE_AS_IT_IS,
    originalHeight: image.originalHeight ?? image.height ?? '',
    width: image.width ?? 0,
    height: image.originalHeight || image.height || 0,
    fileName: image.fileName ?? getUuid(),
  };
};
export type CropRequest = ReturnType<typeof cropRequest>;
