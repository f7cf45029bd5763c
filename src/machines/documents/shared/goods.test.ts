import { currentUser } from '@/core/rights/user';
import { fakeServer } from '@/core/server/fakeServer';
import { store } from '@/core/store';
import { changeChainSettings } from '@/core/store/chain';
import { sample, sampleLine } from '../testing/sample';
import { refreshAll, refreshLines } from './goods';

const goods = { id: 'B', product_variant_psi: { base_unit: '个' } };
test.each([
  ['no goods', null, []],
  ['goods without stock', [goods], [{ ...goods, in_inventory_base_snapshot: '0' }]],
])('a service that says null for %s breaks no list', async (_, data, rows) => {
  fakeServer({ 'products/variants.json': { data }, 'inventory_levels/variant_amount.json': { data: null } });
  const doc = { location_id: '7', details: [] };
  const response = await sample.lines.loadGoods({ by: 'text', value: '', offset: 0, limit: 20 }, doc, currentUser());
  expect(response.success().data).toMatchObject(rows);
});
test.each([
  ['in base units', false, '12.5'],
  ['by the piece', true, '3'],
])('the weight of goods that are ordered %s is never their count', async (_, assist_unit_as_use_unit, count) => {
  const meat = { id: 'B', product_variant_psi: { base_unit: '千克', use_assist_unit_is: true, assist_unit: '块' } };
  const amount = { product_variant_id: 'B', location_id: '7', base_unit_amount: '12.5', assist_unit_amount: '3' };
  fakeServer({
    'products/variants.json': { data: [meat] },
    'inventory_levels/variant_amount.json': { data: [amount] },
  });
  store.dispatch(changeChainSettings({ assist_unit_as_use_unit }));
  const doc = { location_id: '7', details: [] };
  const response = await sample.lines.loadGoods({ by: 'text', value: '', offset: 0, limit: 20 }, doc, currentUser());
  expect(response.success().data).toMatchObject([{ in_inventory_base_snapshot: '12.5', in_inventory_snapshot: count }]);
});
test('when goods are added, only their data is read, not that of thousands that are known', async () => {
  const calls = fakeServer({ 'products/variants.json': { data: [] } });
  const doc = { id: '5', details: ['A', 'B', 'C'].map((id) => sampleLine(id, '1', '1')) };
  await refreshAll(refreshLines(sample.lines))(doc, currentUser(), ['C']);
  expect(calls.map(({ query }) => query.id_list)).toEqual(['C']);
});
