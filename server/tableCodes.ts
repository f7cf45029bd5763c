// What guests scan at their table: a picture, since phones show it and save it.
import type { Context } from 'hono';
import { toQR } from 'toqr';
import { pngOf } from './core/png';

const POINTS = 12; // a side of one square
const EDGE = 4; // squares of white, without which nobody can read it
export function drawTableCode(c: Context): Response | Promise<Response> {
  const name = c.req.param('name')?.replace(/\.png$/, '') ?? '';
  const cells = toQR(`https://order.example.com/table/${encodeURIComponent(name)}`);
  const side = Math.sqrt(cells.length);
  const squares = side + 2 * EDGE;
  const isBlack = (x: number, y: number) =>
    x >= EDGE && y >= EDGE && x < side + EDGE && y < side + EDGE && cells[(y - EDGE) * side + x - EDGE];
  const lines = Array.from({ length: squares }, (_, y) => {
    const line = Buffer.alloc(squares * POINTS * 3, 255);
    for (let x = 0; x < squares; x++) if (isBlack(x, y)) line.fill(0, x * POINTS * 3, (x + 1) * POINTS * 3);
    return Array.from({ length: POINTS }, () => line);
  });
  const png = pngOf(squares * POINTS, lines.flat());
  return c.body(new Uint8Array(png), 200, { 'Content-Type': 'image/png' });
}
