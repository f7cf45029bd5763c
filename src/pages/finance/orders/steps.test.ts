import { type ApiResult, fail, success } from '@/core/server/http';
import * as api from './api';
import { deedsOf } from './settlements';
import { readSettlement } from './steps';

jest.mock('./api', () => ({
  ...jest.requireActual<typeof api>('./api'),
  getSettlementOrder: jest.fn(),
  getFeeItemDetail: jest.fn(),
}));

const order: api.SettlementOrder = {
  id: '7',
  settlement_type: 'LOCATION',
  state_code: 1,
  headquarters_settlement_order_detail_list: [{ fee_item_id: 'f' }],
};
test.each<[string, ApiResult<api.FeeItem>, string[]]>([
  ['a refund of the record account', success({ data: { default_is: true, title: '记账户退款' } }), ['settle']],
  ['any other fee', success({ data: { title: '品牌使用费' } }), ['void', 'settle']],
  ['a fee that is gone', fail({ errors: '费用项不存在' }), ['void', 'settle']],
  ['a fee that nobody could ask for', fail({ errors: '网络异常', lost: true }), ['settle']],
])('what a settlement offers for %s', async (_, fee, deeds) => {
  jest.mocked(api.getSettlementOrder).mockResolvedValue(success({ data: [order] }));
  jest.mocked(api.getFeeItemDetail).mockResolvedValue(fee);
  const { order: shown, payment, isRefund } = (await readSettlement('7')).success().data;
  expect(deedsOf(shown, payment, isRefund)).toEqual(deeds);
});
