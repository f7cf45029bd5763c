// What was and is due between the accounts of the stores and the headquarters, and how it was paid.
import { addDays, formatDate } from '../../src/core/dates/dates';
import { type Decimal, plus, toFixedNumber } from '../../src/core/numbers';
import type { SettlementType } from '../../src/pages/company/finance/settlements/api';
import type { Fund, Payment, Settlement } from '../core/fundRecords';

const day = (days: number) => formatDate(addDays(new Date(), days), 'YYYY-MM-DD');
interface Line {
  type: SettlementType;
  money: string;
  gift?: string;
  plan: string;
  /** Of `SettlementOrder`. */
  state: number;
  /** Of its payment; absent: there is none. */
  paid?: number;
  /** Days from today until it has to be paid; below 0: it is overdue. */
  due?: number;
  more?: Partial<Payment>;
  memo?: string;
  control?: string;
  /** Another store's account gets the money. */
  collects?: string;
}
const card = { pay_card_name: '杭州鲜禾里商贸有限公司', pay_card_no: '6222021202108888' };
const recharge = { pay_order_type: 'RECHARGE' } as const;
/** The same for every store: some of each kind, in each state. */
const usualLines: readonly Line[] = [
  { type: 'LOCATION', money: '1250', plan: '门店管理费', state: 1, due: 5 },
  { type: 'HEADQUARTERS', money: '860.5', plan: '品牌使用费', state: 1, due: 25, control: 'FORBID_ORDERING' },
  { type: 'COUPON', money: '318', plan: '优惠券核销', state: 2, paid: 0 },
  { type: 'GIFT_CARD', money: '500', gift: '25', plan: '礼品卡消费', state: 2, paid: 0 },
  { type: 'CUSTOMER_BALANCE', money: '2080', gift: '160.5', plan: '会员储值消费', state: 2, paid: 0 },
  { type: 'LOCATION', money: '975', plan: '系统服务费', state: 3, paid: -1, due: 9 },
  { type: 'LOCATION', money: '640', plan: '设备租赁费', state: 3, paid: 2, due: 9, memo: '第三期' },
  { type: 'CUSTOMIZED', money: '420', plan: '联合促销分摊', state: 3, paid: -1, more: { canceled: true }, due: 9 },
  { type: 'HEADQUARTERS', money: '1500', plan: '加盟保证金', state: 3, paid: -1, more: recharge, due: 9 },
  {
    type: 'HEADQUARTERS',
    money: '1800',
    plan: '代收货款',
    state: 8,
    paid: 1,
    more: { ...recharge, pay_order_recharge: card },
    due: 9,
  },
  { type: 'HEADQUARTERS', money: '730', plan: '代收货款', state: 3, paid: 3, more: recharge, due: 9 },
  { type: 'LOCATION', money: '88', plan: '系统服务费', state: 6, memo: '重复生成，作废' },
  {
    type: 'LOCATION',
    money: '150',
    plan: '系统服务费',
    state: 7,
    memo: '已线下收款，收据在门店财务处保管，原件已寄回总部',
  },
  ...Array.from({ length: 10 }, (_, at): Line => ({
    type: at % 2 ? 'LOCATION' : 'HEADQUARTERS',
    money: String(300 + at * 17),
    plan: at % 2 ? '系统服务费' : '品牌使用费',
    state: 2,
    paid: 0,
  })),
];
const storeLines: Readonly<Record<string, readonly Line[]>> = {
  // More than its account holds, and an account that the payment platform doesn't know yet.
  s1: [
    { type: 'LOCATION', money: '26800', plan: '季度房租', state: 1, due: 6, control: 'STOP_SYSTEM' },
    { type: 'CUSTOMIZED', money: '366', plan: '跨店调货分摊', state: 1, due: 6, collects: 's4' },
  ],
  s3: [{ type: 'LOCATION', money: '1980', plan: '门店管理费', state: 1, due: -3, control: 'FORBID_ORDERING' }],
};
const STATES: Readonly<Record<number, string>> = {
  1: '待结算',
  2: '已结算',
  3: '已结算',
  6: '已备注',
  7: '已备注',
  8: '结算中',
};
export const PAY_STATES: Readonly<Record<number, string>> = {
  [-1]: '未支付',
  0: '已支付',
  1: '支付中',
  2: '支付失败',
  3: '支付失败',
};
export const TRANSIT = '浙江网商银行股份有限公司';

/** What its payer owes: also what members were given on top of their money. */
export const dueOf = ({ due_money, due_gift_money }: Pick<Settlement, 'due_money' | 'due_gift_money'>): Decimal =>
  toFixedNumber(plus(due_money, due_gift_money));

interface Seeded {
  settlements: Settlement[];
  payments: Payment[];
}
export function settlementsOf(funds: readonly Fund[]): Seeded {
  const [head] = funds;
  const seeded: Seeded = { settlements: [], payments: [] };
  funds
    .filter(({ location_id }) => location_id)
    .forEach((fund, index) => {
      const lines = [...(storeLines[fund.location_id ?? ''] ?? []), ...usualLines];
      lines.forEach((line, at) =>
        addSettlement(seeded, line, { fund, head, funds, number: 5000 + index * 100 + at, at }),
      );
    });
  return seeded;
}
interface SeedContext {
  fund: Fund;
  head?: Fund;
  funds: readonly Fund[];
  number: number;
  at: number;
}
function addSettlement(
  { settlements, payments }: Seeded,
  line: Line,
  { fund, head = fund, funds, number, at }: SeedContext,
): void {
  const { type: settlement_type, money, gift = '0', state, paid, due, collects: payeeStore } = line;
  const payee = funds.find(({ location_id }) => payeeStore && location_id === payeeStore) ?? head;
  const [id, payment] = [String(number), `pay${number}`];
  const between = {
    settlement_type,
    location_id: fund.location_id,
    pays: fund.id,
    collects: payee.id,
    pay_finance_subject_name: fund.subject_name,
    collect_finance_subject_name: payee.subject_name,
  };
  settlements.push({
    ...between,
    id,
    state_code: state,
    state_name: STATES[state],
    pay_order_id: paid === undefined ? undefined : payment,
    batch_settlement_order_id: `b${number}`,
    due_money: money,
    due_gift_money: gift,
    settled_money: state === 1 || state > 3 ? '0' : money,
    settled_gift_money: state === 1 || state > 3 ? '0' : gift,
    plan_name: line.plan,
    plan_executed_at: `${day(-at - 1)} 06:30:00`,
    payment_date: due === undefined ? undefined : day(due),
    memo: line.memo,
    control_type: line.control,
    headquarters_settlement_order_detail_list: [{ fee_item_id: 'fee-plan', fee_item_name: line.plan, money }],
  });
  if (paid === undefined) return;
  payments.push({
    pay_order_type: 'TRANSFER',
    ...between,
    id: payment,
    settlement_id: id,
    pay_order_id: `FK2024${number}`,
    state_code: paid,
    state_name: PAY_STATES[paid],
    closed: false,
    canceled: false,
    money: dueOf({ due_money: money, due_gift_money: gift }),
    memo: paid > 1 ? '付款银行返回：账户状态异常' : undefined,
    created_at: `${day(-at - 1)} 06:31:00`,
    collect_card_name: payee.card_name,
    collect_bank_name: TRANSIT,
    collect_bank_no: '323331000001',
    collect_card_no: payee.card_no,
    in_acct_flag: `RZ${number}`,
    ...line.more,
  });
}
