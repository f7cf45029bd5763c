import { pngOf } from '../server/core/png';

/** A PNG of one colour; "weight" fills it up to so many bytes. */
export function picture(width: number, height: number, rgb: readonly number[], weight = 0): Buffer {
  const line = Buffer.from(Array.from({ length: width }, () => rgb).flat());
  const png = pngOf(
    width,
    Array.from({ length: height }, () => line),
  );
  return Buffer.concat([png, Buffer.alloc(Math.max(0, weight - png.length))]);
}
