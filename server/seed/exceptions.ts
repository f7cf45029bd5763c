// What went wrong on a day: orders that a platform would not have accepted, riders who did not come, money that got lost.
import { formatDate, MOMENT } from '../../src/core/dates/dates';
import type * as api from '../../src/pages/selling/exceptions/api';
import type { Order } from './orderTypes';

const minutesAgo = (minutes: number) => formatDate(new Date(Date.now() - minutes * 60_000), MOMENT);
const stores = [
  ['s1', '鲜禾里·文三路旗舰店'],
  ['s2', '鲜禾里·西溪湿地北门社区生活店'],
] as const;
const storeAt = (at: number) => stores[at % 4 === 3 ? 1 : 0];

export type NotAccepted = api.ExceptionOrder & { order_no: string; location_id: string };
const platforms = [4, 3, 5, 11];
const reasons = [
  '商品“有机上海青”在平台已下架',
  '门店库存不足：清晨牧场高端鲜牛奶 950ml 需要 3 瓶，现有 1 瓶，请补货或联系客户更换',
  '平台接单超时',
  '配送范围外的地址',
];
export const notAccepted = (): Map<string, NotAccepted> =>
  new Map(
    Array.from({ length: 34 }, (_, at): [string, NotAccepted] => {
      const order_no = `WM${formatDate(new Date(), 'YYYYMMDD')}${String(900 - at).padStart(6, '0')}`;
      return [
        order_no,
        {
          order_no,
          location_id: storeAt(at)[0],
          platform_id: platforms[at % platforms.length],
          created_at: minutesAgo(12 + at * 23),
          fulfillment_status: '待接单',
          payment_money: String(18.6 + at * 7.35),
          exception_reason: reasons[at % reasons.length],
          handle_status: at % 7 === 4 ? 'REBOOT' : at % 7 === 6 ? 'IGNORED' : 'UNDISPOSED',
        },
      ];
    }),
  );

/** By order: why its delivery failed. */
export const notDelivered = (orders: Iterable<Order>): Map<string, string> =>
  new Map(
    [...orders]
      .filter(
        ({ fulfillment_type: way, financial_status: financialStatus, fulfillment_status: state = '' }) =>
          way === 'LOCAL_DELIVER' && financialStatus === 'PAID' && ['PENDING', 'READY'].includes(state),
      )
      .map(({ id }, at) => [
        id,
        ['骑手已取消订单', '附近没有可用骑手，请稍后重新发起配送', '配送账户余额不足'][at % 3] ?? '',
      ]),
  );

/** Customers who paid while their orders are still waiting for the money. */
export const lostPayments = (orders: Iterable<Order>): Map<string, api.OrderPaymentException> =>
  new Map(
    [...orders]
      .filter(({ financial_status }) => financial_status === 'PENDING_PAYMENT')
      .map(({ id, order_no = '', source, created_at, order_payable_money }) => [
        order_no,
        {
          id: `pe${id}`,
          order_no,
          source,
          created_at,
          order_payable_money,
          message: '客户已付款，订单未收到支付结果',
          financial_status: 'PAID',
          appeal_is: false,
        },
      ]),
  );

export type Deposit = api.DepositExceptionOrder & { deposit_id: string; location_id: string };
export const deposits = (): Map<string, Deposit> =>
  new Map(
    Array.from({ length: 9 }, (_, at): [string, Deposit] => {
      const deposit_id = `CZ${formatDate(new Date(), 'YYYYMMDD')}${String(70 - at).padStart(5, '0')}`;
      const [location_id, location_name] = storeAt(at);
      return [
        deposit_id,
        {
          deposit_id,
          order_no: deposit_id,
          location_id,
          location_name,
          created_at: minutesAgo(40 + at * 95),
          trade_state: ['TRADING', 'NO_TRADE', 'TRADE_SUCCESS'][at % 3],
          total_money: [100, 500, 1000][at % 3],
          source: at % 2 ? 'POS' : 'ONLINE_STORE_MP',
          customer_name: ['欧阳女士', '陈先生', '林小姐'][at % 3],
          payment_type: at % 2 ? '支付宝' : '微信支付',
        },
      ];
    }),
  );
