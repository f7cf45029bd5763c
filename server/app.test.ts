import { mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { appOf } from './app';
import { calls } from './core/contract';
import { endpoints } from './core/router';

const folder = mkdtempSync(join(tmpdir(), 'build-'));
const built = `/start-${'5'.repeat(32)}.js`;
writeFileSync(join(folder, 'index.html'), '<html></html>');
writeFileSync(join(folder, built), '');
const app = appOf(folder);

test.each([
  { name: 'a built file for a year', path: built, status: 200, caching: 'max-age=31536000, immutable' },
  { name: 'none of another build', path: built.replace('5', '6'), status: 404, caching: null },
  {
    name: 'the start page for each screen, and asks again each time',
    path: '/purchaseOrder',
    status: 200,
    caching: 'no-cache',
  },
])('a browser gets $name', async ({ path, status, caching }) => {
  const answer = await app.request(path);
  expect([answer.status, answer.headers.get('Cache-Control')]).toEqual([status, caching]);
});

test.each([
  { name: 'a change without a body', body: '', refusal: /JSON body/ },
  { name: 'one that is no JSON', body: '[object Object]', refusal: /JSON body/ },
  { name: 'a field that no service has', body: '{"details":[{"new_name":1}]}', refusal: /"new_name"/ },
  { name: 'a sign-in that does not say how', body: '{}', refusal: /"grant_type"/ },
])('the services refuse $name', async ({ body, refusal }) => {
  for (const kind of ['log', 'error'] as const) jest.spyOn(console, kind).mockImplementation();
  const response = await app.request('/api/tovi-idp-server/admin/api/internal/login', { method: 'POST', body });
  expect([response.status, await response.json()]).toEqual([400, { errors: expect.stringMatching(refusal) }]);
});

test('the services have all calls of the app: if one is new there, add it to core/calls.txt', () => {
  expect(endpoints().filter((endpoint) => !calls.has(endpoint))).toEqual([]);
});
