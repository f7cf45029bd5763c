// The puzzle before some requests: a picture with a gap, and the piece that fits it.
import { createDecipheriv, randomBytes, randomInt, randomUUID } from 'node:crypto';
import { crc32, deflateSync } from 'node:zlib';
import { getPictureCaptcha, verifyPictureCaptcha } from '../src/core/api/account';
import { on, refuse } from './core/router';
import { records } from './core/world';

const WIDTH = 310;
const HEIGHT = 157;
const PIECE = 47;
/** How far from the gap the piece may be. */
const TOLERANCE = 6;

const chunk = (name: string, data: Buffer): Buffer => {
  const body = Buffer.concat([Buffer.from(name), data]);
  const frame = Buffer.alloc(8);
  frame.writeUInt32BE(data.length, 0);
  frame.writeUInt32BE(crc32(body), 4);
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)]);
};
type Pixel = readonly [red: number, green: number, blue: number, alpha: number];
/** A PNG of what "at" says of each point, as Base64. */
function png(width: number, height: number, at: (x: number, y: number) => Pixel): string {
  const head = Buffer.alloc(13);
  head.writeUInt32BE(width, 0);
  head.writeUInt32BE(height, 4);
  head.set([8, 6], 8);
  const rows = Buffer.alloc(height * (1 + width * 4));
  for (let y = 0; y < height; y++) for (let x = 0; x < width; x++) rows.set(at(x, y), y * (1 + width * 4) + 1 + x * 4);
  const parts = [chunk('IHDR', head), chunk('IDAT', deflateSync(rows)), chunk('IEND', Buffer.alloc(0))];
  return Buffer.concat([Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'), ...parts]).toString('base64');
}
/** Hills in the evening, each time others. */
function scene(seed: number) {
  const hill = (x: number, far: number) => 60 + far * 32 + 14 * Math.sin(x / (26 + far * 9) + seed * (far + 1));
  return (x: number, y: number): Pixel => {
    const near = [2, 1, 0].find((far) => y > hill(x, far));
    if (near === undefined) return [250 - y / 2, 190 - y / 3, 140 + y / 2, 255];
    return [90 - near * 26, 130 - near * 24, 150 - near * 34, 255];
  };
}
/** A square with a knob on top. */
const inPiece = (x: number, y: number) =>
  (x >= 2 && x < PIECE - 2 && y >= 10 && y < 50) || Math.hypot(x - PIECE / 2, y - 9) < 8;

/** The edge of the piece is light, so that it can be seen on any picture. */
const onEdge = (x: number, y: number) =>
  inPiece(x, y) && [x - 2, x + 2].some((side) => !inPiece(side, y) || !inPiece(x, y + side - x));
const puzzles = records(() => new Map<string, { x: number; key: string }>());
on(getPictureCaptcha, () => {
  const token = randomUUID();
  const key = randomBytes(8).toString('hex');
  const x = randomInt(80, WIDTH - PIECE - 10);
  const y = randomInt(10, HEIGHT - 60);
  const picture = scene(randomInt(100));
  puzzles().set(token, { x, key });
  return {
    token,
    secret_key: key,
    original_image_base64: png(WIDTH, HEIGHT, (at, down) => {
      const [red, green, blue, alpha] = picture(at, down);
      return inPiece(at - x, down - y) ? [red / 2.5, green / 2.5, blue / 2.5, alpha] : [red, green, blue, alpha];
    }),
    jigsaw_image_base64: png(PIECE, HEIGHT, (at, down) =>
      onEdge(at, down - y) ? [255, 255, 255, 255] : inPiece(at, down - y) ? picture(at + x, down) : [0, 0, 0, 0],
    ),
  };
});
on(verifyPictureCaptcha, ({ token, point_json }) => {
  const puzzle = puzzles().get(token);
  puzzles().delete(token); // one try each
  if (!puzzle) return refuse('验证已失效');
  const decipher = createDecipheriv('aes-128-ecb', puzzle.key, null);
  const point = JSON.parse(decipher.update(point_json, 'base64', 'utf8') + decipher.final('utf8')) as { x: number };
  return Math.abs(point.x - puzzle.x) <= TOLERANCE || refuse('验证失败');
});
