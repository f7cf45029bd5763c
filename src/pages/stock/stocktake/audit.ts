// What an audit does: it reads the book stock once more, says what will be written off, and books the differences.
import { whileLoading } from '@/components/calls';
import { moneyText } from '@/components/figures';
import { draftFileName, drafts } from '@/core/drafts';
import { isPositive, isZero, minus } from '@/core/numbers';
import { type ApiResult, dataIn, success } from '@/core/server/http';
import { t } from '@/core/texts';
import type { Operation, OperationAnswer, Question } from '@/machines/documents/description';
import { sum } from '@/machines/documents/lines/lines';
import { isWaiting } from '@/machines/documents/shared';
import { antiAuditCheckOrder, checkOrderCalls, getCheckOrderDetail, type Stocktake, type StocktakeLine } from './api';
import { readBook } from './bookStock';
import { hasPickedGoods } from './lines';
import { clearCount, countedAsZero, gainAndLoss, isCounted, valueCount, withDifferences } from './valuation';

/** Of the goods that were picked one by one, only counted ones are booked. */
const isLeftOut = (order: Stocktake, line: StocktakeLine): boolean => hasPickedGoods(order) && !isCounted(line);

/** Runs before the audit's question, which says what is written off. */
export const refreshBook: Operation<Stocktake>['prepare'] = async (order) => {
  const book = await whileLoading(readBook(order));
  const isComplete = order.check_order_detail_list.every((line) => book.has(line) || isLeftOut(order, line));
  return isComplete ? book : { applyTo: (current) => current, stopText: book.whyUnknown };
};
/** There should be some, but none were found. */
const isCountedAsNone = (line: StocktakeLine): boolean =>
  isCounted(line) && isZero(line.use_unit_qty) && isPositive(line.base_unit_amount);
export const auditQuestion = (order: Stocktake): Question => {
  const uncountedLines = order.check_order_detail_list.filter((line) => !isCounted(line));
  const count = uncountedLines.length;
  const { blind_check_is: isBlind } = order;
  const summary = isBlind ? '' : gainAndLoss(order.check_order_detail_list);
  // After an early audit that was taken back, these may be goods that nobody has counted.
  const noneCount = order.check_order_detail_list.filter(isCountedAsNone).length;
  const notes = noneCount ? [t('counted_as_none', { count: noneCount })] : [];
  if (!count) return { lines: [...notes, t('do_you_confirm_audit'), ...(summary ? [summary] : [])] };
  if (hasPickedGoods(order)) return { lines: [...notes, t('not_counted_stay', { count })] };
  const money = moneyText(minus('0', sum(uncountedLines.map(countedAsZero), 'check_loss_money', 2)));
  const warning = isBlind ? t('not_counted_are_none', { count }) : t('not_counted_are_lost', { count, money });
  return { lines: [...notes, warning], confirm: 'audit', isDestructive: true };
};

// Goods that are booked as 0 stay 0 when the audit is taken back. But this phone remembers which lines these were, so
// that a count that was audited too early can go on, here and on other phones.
const NOTE = 'TOVI_APP_CHECK_ORDER_UNCOUNTED';
/** The lines that `linesToAudit` has made of uncounted ones. `noteUncounted` gets these same objects after the call. */
const bookedAsZero = new WeakSet<StocktakeLine>();

/** The lines that an audit sends: if the header determines the goods, uncounted ones are booked as 0. */
export const linesToAudit = (order: Stocktake): StocktakeLine[] =>
  order.check_order_detail_list
    .filter((line) => !isLeftOut(order, line))
    .map((line) => {
      if (isCounted(line)) return line;
      const booked = countedAsZero(line);
      bookedAsZero.add(booked);
      return booked;
    });
/** Remembers which lines of a document were uncounted when the server got it. */
export function noteUncounted(id: string, lines: readonly StocktakeLine[]): void {
  const uncounted = lines.filter((line) => bookedAsZero.has(line)).map((line) => line.product_variant_id);
  if (uncounted.length) drafts.write(draftFileName(NOTE, id), uncounted);
  else drafts.drop(draftFileName(NOTE, id));
}
/** If the document waits for its audit, lines that were uncounted then are uncounted again. */
async function restoreUncounted({ id, state_code = 10 }: Stocktake, lines: StocktakeLine[]): Promise<StocktakeLine[]> {
  const ids = state_code === 10 ? await drafts.read<string[]>(draftFileName(NOTE, id)) : undefined;
  if (!ids) return lines;
  const uncounted = new Set(ids);
  return lines.map((line) =>
    uncounted.has(line.product_variant_id) && isZero(line.use_unit_qty) ? valueCount(clearCount(line)) : line,
  );
}
/** `valueCount` computes `detail_money` again: the server's is the value of the difference. */
export async function readStocktake(id: string): Promise<ApiResult<Stocktake>> {
  const response = await getCheckOrderDetail(id);
  if (response.isFail()) return response;
  const { data, ...rest } = response.success();
  const counts = (data.check_order_detail_list ?? []).map((line) =>
    valueCount({ ...line, use_unit_qty: (line.use_unit_qty as string | null) ?? '' }),
  );
  return success({ ...rest, data: { ...data, check_order_detail_list: await restoreUncounted(data, counts) } });
}
/**
 * Takes an audit back, and stores the lines that were uncounted as uncounted again, for all phones. If only that fails,
 * this phone still knows them, and on the others `auditQuestion` mentions them.
 */
export async function takeAuditBack(id: string): Promise<ApiResult<OperationAnswer<Stocktake>>> {
  const response = await antiAuditCheckOrder(id);
  const note = draftFileName(NOTE, id);
  if (response.isFail() || !(await drafts.read(note))) return response;
  const latest = dataIn(await readStocktake(id)); // a colleague may have counted since
  if (!latest || !isWaiting(latest)) return response;
  const stored = await checkOrderCalls.update(withDifferences(latest));
  if (stored.isSuccess()) drafts.drop(note);
  return response;
}
