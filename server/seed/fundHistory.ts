// What has gone through the merchant's accounts in the last weeks: what was settled and paid out, the tills' money as it
// came in, and the goods that stores paid for out of their record accounts.
import { addDays, formatDate, stringAddZero } from '../../src/core/dates/dates';
import { type Decimal, minus, plus, times, toFixedNumber } from '../../src/core/numbers';
import type { Doc } from '../../src/machines/documents/description';
import { sum } from '../../src/machines/selling/cartAmounts';
import { outOrders as sentGoods } from '../bridgeTransfers';
import { branchNumbered, totalOf } from '../core/bridge';
import { requisitions as orderedGoods } from '../core/bridgeRequisitions';
import type { Fund, FundMovement, Settlement, Withdrawal } from '../core/fundRecords';
import { requisitions } from '../requisitions';
import { transfersIn } from '../transferIn';
import { transfersOut } from '../transfers';

type Move = Omit<FundMovement, 'id' | 'balance'>;
const DAYS = 36;
const momentOf = (days: number, hour: number, minute: number): string =>
  `${formatDate(addDays(new Date(), -days))} ${stringAddZero(hour)}:${stringAddZero(minute)}:00`;

/** The newest first. The balances lead to what the accounts hold now. */
export function fundPast(
  funds: readonly Fund[],
  settlements: readonly Settlement[],
  withdrawals: readonly Withdrawal[],
): FundMovement[] {
  const stores = funds.filter(({ location_id }) => location_id);
  return withBalances(funds, [
    ...stores.flatMap(daily),
    ...settlements.filter(({ state_code }) => state_code === 2).flatMap(settled),
    ...withdrawals.filter(({ state_code }) => state_code === 0).map(paidOut),
    ...goodsPaid(stores),
    ...bridgePaid(stores),
  ]);
}
/** Each day a store's takings come in. */
const daily = ({ id: fund }: Fund, at: number): Move[] =>
  Array.from({ length: DAYS }, (_, before) => before + 1).map((day): Move => {
    const money = toFixedNumber(times(60 + ((at * 37 + day * 53) % 90), '2.35'));
    return { fund, in: 'bank', money, ref_business_type: 'CLEARING', memo: '门店收款清分', at: momentOf(day, 9, at) };
  });
/** What stores ordered over the bridge is paid for; what they sent back, they get the money for. */
function bridgePaid(stores: readonly Fund[]): Move[] {
  const moveFor = (type: string, branch: unknown, id: string, money: Decimal, at: string | undefined): Move[] => {
    const fund = stores.find(({ location_id }) => location_id === branchNumbered(branch)?.location);
    return fund && at ? [{ fund: fund.id, in: 'record', money, ref_business_type: type, ref_business_id: id, at }] : [];
  };
  return [
    ...orderedGoods.all().flatMap((order) => {
      const money = minus(0, order.request_order_total_money);
      return moveFor(
        'VESKO_REQUEST_ORDER',
        order.branch_num,
        order.request_order_fid,
        money,
        order.request_order_audit_time,
      );
    }),
    ...sentGoods.all().flatMap((order) => {
      const money = totalOf(order.out_order_details);
      return moveFor('VESKO_OUT_ORDER', order.out_branch_num, order.out_order_fid, money, order.out_order_audit_time);
    }),
  ];
}
function settled({
  id,
  settlement_type,
  pays,
  collects,
  settled_money,
  settled_gift_money,
  plan_executed_at: at = '',
}: Settlement): Move[] {
  const move = { in: 'bank' as const, ref_business_type: settlement_type, ref_business_id: id, at };
  const money = plus(settled_money, settled_gift_money);
  return [
    { ...move, fund: pays, money: minus(0, money) },
    { ...move, fund: collects, money },
    // A store tops up its record account by a settlement.
    ...(settlement_type === 'LOCATION' ? [{ ...move, fund: pays, in: 'record' as const, money }] : []),
  ];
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
  const moveFor = (type: string, way: 1 | -1, store: string | undefined, doc: Doc, lines: readonly Lines[]): Move[] => {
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
      moveFor('TOVI_REQUEST_ORDER', -1, doc.in_location_id, doc, doc.request_order_detail_list),
    ),
    ...[...transfersOut.all().values()].flatMap((doc) =>
      moveFor('TOVI_OUT_ORDER', 1, doc.out_location_id, doc, doc.transfer_out_order_detail_list),
    ),
    ...[...transfersIn.all().values()].flatMap((doc) =>
      moveFor('TOVI_IN_ORDER', -1, doc.in_location_id, doc, doc.transfer_in_order_detail_list),
    ),
  ];
}
/** Each with what was in the account after it. */
function withBalances(funds: readonly Fund[], moves: readonly Move[]): FundMovement[] {
  const balances = new Map<string, Decimal>(
    funds.flatMap(({ id, money, recorded }) => [[`${id}bank`, money] as const, [`${id}record`, recorded] as const]),
  );
  return moves
    .toSorted((one, other) => (one.at < other.at ? 1 : one.at > other.at ? -1 : 0))
    .map((move, at) => {
      const balance = balances.get(move.fund + move.in) ?? '0';
      balances.set(move.fund + move.in, minus(balance, move.money));
      return { ...move, id: `m${9000 - at}`, balance };
    });
}
