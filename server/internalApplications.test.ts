// Stores apply, the centre answers: by the app's own calls.
import { plus } from '../src/core/numbers';
import { getVariantAmount } from '../src/machines/pickers/chainProducts';
import {
  innerApplyCalls,
  type InnerApplyOrder,
  passInternalApply,
  refuseInternalApply,
} from '../src/pages/stock/internal-applications/api';
import { dataOf, serve, signIn } from './core/testServer';

const [STORE, CENTRE] = ['13800000003', '13800000004'];
const CABBAGE = 'v2';
serve();

const stockOf = async (store: string, storehouse: number) =>
  (await dataOf(getVariantAmount({ location_id_list: [store], product_variant_id_list: [CABBAGE] }))).find(
    (row) => row.storehouse_num === storehouse,
  )?.base_unit_amount;
const apply = async (count: string): Promise<InnerApplyOrder> => {
  await signIn(STORE);
  const { id = '' } = await dataOf(
    innerApplyCalls.addAndAudit({
      create_location_id: 's1',
      inner_apply_order_type: 'RETURN',
      out_location_id: 's1',
      out_storehouse_num: 30,
      in_location_id: 'd1',
      inner_apply_order_detail_list: [
        { product_variant_id: CABBAGE, product_title: '小白菜', use_unit_qty: count, base_unit_qty: count },
      ],
    } as never),
  );
  return dataOf(innerApplyCalls.read(id));
};

test('spoilt goods leave the store, and do not stay in the centre', async () => {
  const order = { ...(await apply('2')), in_storehouse_num: 20 };
  const [store, centre] = [await stockOf('s1', 30), await stockOf('d1', 20)];
  await signIn(CENTRE);
  await dataOf(passInternalApply({ ...order, adjust_after_in_is: true, adjust_reason: '过期报废' }));
  expect([await stockOf('s1', 30), await stockOf('d1', 20)]).toEqual([plus(store, -2), centre]);
});

test('an application for more than there is waits, and nobody answers his own', async () => {
  const tooMuch = await apply('9999');
  expect(tooMuch.state_code).toBe(10);
  const order = await apply('1');
  expect((await refuseInternalApply({ id: order.id ?? '', approve_return_memo: '' })).isFail()).toBe(true);
  expect((await passInternalApply({ ...order, in_storehouse_num: 20 })).isFail()).toBe(true);
  expect((await dataOf(innerApplyCalls.read(order.id ?? ''))).state_code).toBe(20);
});
