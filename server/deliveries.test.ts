import { formatDate } from '../src/core/dates/dates';
import { plus } from '../src/core/numbers';
import { getVeskoArrivalRateAnalysisData } from '../src/pages/stock/bridge/arrivals/api';
import { saveAndAuditIxoTransferOutOrder, saveIxoTransferOutOrder } from '../src/pages/stock/bridge/transfers/api';
import { type DistributionGroupRow, getChainDistributionAnalysis } from '../src/pages/stock/deliveries/api';
import { dataOf, serve } from './core/testServer';

serve('13800000001');

const [CENTRE, STORE, OTHER] = ['1', '2', '3'];
const today = formatDate(new Date());
const period = { date_from: '2020-01-01', date_to: today };
const sum = (rows: readonly DistributionGroupRow[] = [], field: keyof DistributionGroupRow = 'transfer_out_money') =>
  rows.reduce((all, row) => plus(all, row[field]), '0');
/** What was sent, by days and by categories: one amount. */
async function sentMoney(branch_num: string): Promise<number> {
  const analysis = await dataOf(getChainDistributionAnalysis({ ...period, branch_num }));
  expect(sum(analysis.date_group_detail_list)).toBe(sum(analysis.item_group_detail_list));
  return Number(sum(analysis.date_group_detail_list));
}

test('a transfer counts for its centre and its receiver from its audit on', async () => {
  const sentToAll = () => Promise.all([CENTRE, STORE, OTHER].map(sentMoney));
  const [centre = 0, store = 0, other = 0] = await sentToAll();
  const order = {
    in_branch_num: STORE,
    out_branch_num: CENTRE,
    storehouse_num: '1',
    out_order_creator: '林小满',
    out_order_proposer: '林小满',
    out_order_memo: '',
    out_order_date: today,
    out_order_details: [{ item_num: 'v3', item_use_qty: '2', item_use_price: '4.5', item_use_unit: '箱' }],
  };
  await dataOf(saveIxoTransferOutOrder(order));
  expect(await sentToAll()).toEqual([centre, store, other]);
  await dataOf(saveAndAuditIxoTransferOutOrder(order));
  expect(await sentToAll()).toEqual([centre + 9, store + 9, other]);
});
test('what a store ordered and was sent is the same as in the analysis of its arrivals', async () => {
  const arrivals = await dataOf(getVeskoArrivalRateAnalysisData({ ...period, branch_num: STORE, offset: 0 }));
  const { date_group_detail_list: rows } = await dataOf(getChainDistributionAnalysis({ ...period, branch_num: STORE }));
  expect([sum(rows, 'request_qty'), sum(rows, 'transfer_out_qty')]).toEqual([
    arrivals.request_qty,
    arrivals.transfer_out_qty,
  ]);
});
