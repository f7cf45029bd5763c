import { currentUser } from '@/core/rights/user';
import { fakeServer } from '@/core/server/fakeServer';
import { openForm } from '@/machines/forms/openForm';
import type { Brand } from './api';
import { brandForm } from './brandForm';

test.each<[string, Brand[], string]>([
  ['was made', [{ id: '2', name: '鲜禾', vendor_code: 'X1' }], 'done'],
  ["may be a colleague's, with another code", [{ id: '2', name: '鲜禾', vendor_code: 'X2' }], 'unknown'],
  ['was not made: only one with a longer name is there', [{ id: '2', name: '鲜禾里', vendor_code: 'X1' }], 'notDone'],
])('after a lost answer, a new brand %s', async (_, brands, expected) => {
  fakeServer({
    'vendor.json': ({ query }) => ({ data: brands.filter(({ name }) => name.includes(query.query_name ?? '-')) }),
  });
  const brand = { id: '', name: '鲜禾', vendor_code: 'X1' };
  const save = brandForm.actions.find(({ label }) => label === 'save');
  const context = { form: openForm(brand), params: {}, user: currentUser() };
  expect(await save?.findAnswer?.(brand, context)).toMatchObject({ is: expected });
});
