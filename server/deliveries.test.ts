import type { Line } from '../src/components/documents/kind';
import { formatDate } from '../src/core/dates/values';
import { plus } from '../src/core/numbers';
import { type DistributionGroupRow, getChainDistributionAnalysis } from '../src/pages/deliveries/api';
import { type TransferOut, transferOutCalls } from '../src/pages/transfers/api';
import { given, listen, signIn } from './core/listening';

let stop: () => void;
beforeAll(async () => {
  jest.spyOn(console, 'log').mockImplementation(); // refusals
  stop = await listen();
  await signIn('13800000001');
});
afterAll(() => stop());

const [CENTRE, STORE, OTHER] = ['1', '2', '3'];
const days = { date_from: '2020-01-01', date_to: formatDate(new Date()) };
const sum = (rows: readonly DistributionGroupRow[] = []) =>
  rows.reduce((all, row) => plus(all, row.transfer_out_money), '0');
/** What was sent, by days and by categories: one amount. */
async function sent(branch_num: string): Promise<number> {
  const found = await given(getChainDistributionAnalysis({ ...days, branch_num }));
  expect(sum(found.date_group_detail_list)).toBe(sum(found.item_group_detail_list));
  return Number(sum(found.date_group_detail_list));
}

test('a transfer counts for its centre and its receiver from its audit until that is taken back', async () => {
  const all = () => Promise.all([CENTRE, STORE, OTHER].map(sent));
  const [centre = 0, store = 0, other = 0] = await all();
  const line = {
    product_variant_id: 'v2',
    use_unit_qty: '1',
    use_unit_rate: '1',
    base_unit_qty: '1',
    detail_money: '9',
  };
  const order = await given(
    transferOutCalls.add({
      out_location_id: 'd1',
      in_location_id: 's1',
      create_location_id: 'd1',
      out_storehouse_num: 20,
      transfer_out_order_detail_list: [line as Line],
    } as unknown as TransferOut),
  );
  expect(await all()).toEqual([centre, store, other]);
  await given(transferOutCalls.audit(order as TransferOut));
  expect(await all()).toEqual([centre + 9, store + 9, other]);
  await given(transferOutCalls.antiAudit(order.id ?? ''));
  expect(await all()).toEqual([centre, store, other]);
});
