import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { appOf } from './app';

const folder = mkdtempSync(join(tmpdir(), 'build-'));
const built = `/start-${'5'.repeat(32)}.js`;
writeFileSync(join(folder, 'index.html'), '<html></html>');
writeFileSync(join(folder, built), '');
const app = appOf(folder);

test.each([
  ['a built file for a year', built, 200, 'max-age=31536000, immutable'],
  ['none of another build', built.replace('5', '6'), 404, null],
  ['the start page for each screen, and asks again each time', '/purchaseOrder', 200, 'no-cache'],
])('a browser gets %s', async (_name, path, status, caching) => {
  const answer = await app.request(path);
  expect([answer.status, answer.headers.get('Cache-Control')]).toEqual([status, caching]);
});
