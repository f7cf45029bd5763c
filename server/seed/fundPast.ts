// What the merchant's accounts have been through in the last weeks: splits of what the stores took, paid and due ones,
// withdrawals, the tills' money as it came in, and goods paid out of the record accounts.
import type { Doc } from '../../src/components/documents/kind';
import { sum } from '../../src/components/selling/totals';
import { addDays, formatDate, stringAddZero } from '../../src/core/dates/values';
import { type Decimal, minus, times, toFixedNumber } from '../../src/core/numbers';
import type { SettlementType } from '../../src/pages/finance/api';
import type { Fund, Movement, Payment, Settlement, Withdrawal } from '../core/funds';
import { requisitions } from '../requisitions';
import { transfersIn } from '../transferIn';
import { transfersOut } from '../transfers';

type Move = Omit<Movement, 'id' | 'balance'>;
export type Accounts = readonly [headquarters: Fund, ...others: Fund[]];
interface Past {
  movements: Movement[];
  settlements: Settlement[];
  payments: Payment[];
}
const DAYS = 36;
/** What happens in a store's account, one after the other; "in": the headquarters pays. */
const EVENTS: readonly (readonly [type: SettlementType | 'CLEARING', way: 'in' | 'out'])[] = [
  ['VESKO_REQUEST_ORDER', 'out'],
  ['CUSTOMER_BALANCE', 'in'],
  ['LOCATION', 'out'],
  ['CLEARING', 'in'],
  ['COUPON', 'in'],
  ['CUSTOMIZED', 'out'],
  ['GIFT_CARD', 'in'],
  ['VESKO_OUT_ORDER', 'in'],
];
const FEES = ['品牌使用费', '平台服务费', '物流配送费'];
const on = (days: number, hour: number, minute: number): string =>
  `${formatDate(addDays(new Date(), -days))} ${stringAddZero(hour)}:${stringAddZero(minute)}:00`;

/** The balances lead to what the accounts hold now. */
export function fundPast(funds: Accounts, withdrawals: readonly Withdrawal[]): Past {
  const moves: Move[] = [];
  const past: Past = { movements: [], settlements: [], payments: [] };
  const [head] = funds;
  let last = 1000;
  function settle(type: SettlementType, store: Fund, way: 'in' | 'out', money: Decimal, at: string, paid = true) {
    const id = String((last += 1));
    const [payer, payee] = way === 'in' ? [head, store] : [store, head];
    const fee = last % FEES.length;
    const names = { pay_finance_subject_name: payer.subject_name, collect_finance_subject_name: payee.subject_name };
    const shared = { location_id: store.location_id, pays: payer.id, collects: payee.id, ...names };
    past.settlements.push({
      ...shared,
      id,
      settlement_type: type,
      state_code: paid ? 2 : 1,
      state_name: paid ? '已结算' : '待结算',
      pay_order_id: `p${id}`,
      pay_order_state_code: paid ? 0 : -1,
      pay_order_state_name: paid ? '已支付' : '未支付',
      batch_settlement_order_id: `${at.slice(0, 10).replaceAll('-', '')}${store.id}${type}`,
      due_money: money,
      settled_money: paid ? money : '0',
      plan_name: '每日自动结算',
      plan_executed_at: at,
      payment_date: formatDate(addDays(new Date(at.slice(0, 10)), 30)),
      headquarters_settlement_order_detail_list: [{ fee_item_id: `fee${fee}`, fee_item_name: FEES[fee], money }],
    });
    past.payments.push({
      ...shared,
      id: `p${id}`,
      pay_order_type: 'TRANSFER',
      settlement_type: type,
      settlement_id: id,
      state_code: paid ? 0 : -1,
      state_name: paid ? '已支付' : '未支付',
      pay_order_id: `FK${at.slice(0, 10).replaceAll('-', '')}${id}`,
      money,
      created_at: at,
    });
    if (!paid) return;
    const move = { in: 'bank' as const, ref_business_type: type, ref_business_id: id, at };
    moves.push({ ...move, fund: payer.id, money: minus(0, money) }, { ...move, fund: payee.id, money });
    // A store tops up its record account by a settlement.
    if (type === 'LOCATION') moves.push({ ...move, fund: store.id, in: 'record', money });
  }
  const stores = funds.filter(({ location_id }) => location_id);
  for (let day = DAYS; day > 0; day -= 1)
    stores.forEach((store, at) => {
      const money = toFixedNumber(times(60 + ((at * 37 + day * 53) % 90), '2.35'));
      const [type, way] = EVENTS[(at + day) % EVENTS.length] ?? ['CLEARING', 'in'];
      const time = on(day, 9 + (at % 8), (day * 7) % 60);
      settle('HEADQUARTERS', store, 'out', times(money, '0.2', 2), on(day, 2, at));
      if (day < 10 && (at + day) % 2 === 0)
        settle('HEADQUARTERS', store, 'out', times(money, '1.5', 2), on(day, 2, at), false);
      if (day < 10 && !((at + day) % 3)) settle('LOCATION', store, 'out', times(money, 2, 2), on(day, 3, at), false);
      if (type === 'CLEARING')
        moves.push({ fund: store.id, in: 'bank', money, ref_business_type: type, memo: '门店收款清分', at: time });
      else settle(type, store, way, money, time);
      if (type !== 'LOCATION')
        moves.push({
          fund: store.id,
          in: 'record',
          money: minus(0, times(money, '0.4', 2)),
          ref_business_type: 'VESKO_REQUEST_ORDER',
          ref_business_id: `v${day}${store.id}`,
          at: on(day, 18, at),
        });
    });
  moves.push(...goodsPaid(stores), ...withdrawals.filter(({ state_code }) => state_code === 0).map(paidOut));
  past.movements = balanced(funds, moves);
  return past;
}

const paidOut = ({ id, finance_subject_id, money, created_at = '' }: Withdrawal): Move => ({
  fund: finance_subject_id,
  in: 'bank',
  money: minus(0, money),
  ref_business_type: 'WITHDRAW_ORDER',
  ref_business_id: id,
  at: created_at,
});
interface Lines {
  detail_money?: Decimal;
}
/** Goods of the chain's own stock documents: the receiving store pays, the sending one gets the money. */
function goodsPaid(stores: readonly Fund[]): Move[] {
  const of = (type: string, way: 1 | -1, store: string | undefined, doc: Doc, lines: readonly Lines[]): Move[] => {
    const fund = stores.find(({ location_id }) => location_id === store);
    if (!fund || doc.state_code !== 20) return [];
    const money = toFixedNumber(
      times(
        sum(lines, ({ detail_money }) => detail_money),
        way,
      ),
    );
    const at = doc.audited_at ?? doc.created_at ?? '';
    return [{ fund: fund.id, in: 'record', money, ref_business_type: type, ref_business_id: doc.order_no, at }];
  };
  return [
    ...[...requisitions.all().values()].flatMap((doc) =>
      of('TOVI_REQUEST_ORDER', -1, doc.in_location_id, doc, doc.request_order_detail_list),
    ),
    ...[...transfersOut.all().values()].flatMap((doc) =>
      of('TOVI_OUT_ORDER', 1, doc.out_location_id, doc, doc.transfer_out_order_detail_list),
    ),
    ...[...transfersIn.all().values()].flatMap((doc) =>
      of('TOVI_IN_ORDER', -1, doc.in_location_id, doc, doc.transfer_in_order_detail_list),
    ),
  ];
}
/** The newest first, each with what was in the account after it. */
function balanced(funds: readonly Fund[], moves: readonly Move[]): Movement[] {
  const left = new Map<string, Decimal>(
    funds.flatMap(({ id, money, recorded }) => [[`${id}bank`, money] as const, [`${id}record`, recorded] as const]),
  );
  return moves
    .toSorted((one, other) => (one.at < other.at ? 1 : one.at > other.at ? -1 : 0))
    .map((move, at) => {
      const balance = left.get(move.fund + move.in) ?? '0';
      left.set(move.fund + move.in, minus(balance, move.money));
      return { ...move, id: `m${9000 - at}`, balance };
    });
}
