// The receipts from which goods can be returned.
import { confirm } from '@/components/dialogs';
import { figureText } from '@/components/figures';
import { dividedBy, isPositive, minus } from '@/core/numbers';
import { locationAndZoneId } from '@/core/rights/scope';
import { hidesCosts, type User } from '@/core/rights/user';
import { joinNames, t } from '@/core/texts';
import type { DocumentFilter, Preparation } from '@/machines/documents/description';
import { joinLines } from '@/machines/documents/lines/lines';
import { findByNumber } from '@/machines/documents/list/listOf';
import type { DocumentSource } from '@/machines/documents/list/SourceChoice';
import { emptyFilter, CREATED_OR_AUDITED, dayOf, listQuery } from '@/machines/documents/shared';
import { getReceiveOrderListByReturn, type Receipt, type ReturnOrder } from './api';

/** The receipts of a store and a supplier with goods that can still be returned. */
export const receiptsOf = (location_id: string, supplier_id: string): DocumentSource<Receipt, DocumentFilter> => ({
  title: 'select_receive_order',
  searchPlaceholder: 'search_purchases',
  load: getReceiveOrderListByReturn,
  initialFilter: emptyFilter,
  toQuery: (filter) => ({
    location_id_list: [location_id],
    supplier_id_list: supplier_id ? [supplier_id] : [],
    ...listQuery(filter),
    query_name: filter.text.trim(),
    ...locationAndZoneId(),
    with_detail_is: true,
    order_state: 'STATE_AUDIT',
    filter_generator_return_is: true,
  }),
  dateTypes: [...CREATED_OR_AUDITED, ['receive_date', 'REAL_RECEIVED_DATE']],
  filters: [],
  hidesMoney: hidesCosts,
  time: (receipt) => `${t('receive_date')} ${dayOf(receipt.real_received_at) || '-'}`,
  cardRows: (receipt) => [
    ['order_no', receipt.order_no],
    ['supplier', receipt.supplier_name],
    ['audit_time', receipt.audited_at],
  ],
});

/**
 * Asks before more is returned than is left of the receipt: a colleague may have returned the same goods meanwhile.
 * `isRepeated`: an earlier call got no answer. What it has returned would be missing, too, so there is no question.
 */
export async function askIfReturned(
  order: ReturnOrder,
  user: User,
  isRepeated?: boolean,
): Promise<Preparation<ReturnOrder> | undefined> {
  const preparation: Preparation<ReturnOrder> = { applyTo: (current) => current };
  const order_no = order.receive_return_list?.[0]?.receive_order_no;
  if (!order_no || isRepeated) return preparation;
  const response = await findByNumber(receiptsOf(order.location_id, order.supplier_id), order_no, user);
  if (response.isFail()) return preparation;
  const lines = response.success().data?.receive_order_detail_list ?? [];
  const remaining = new Map(
    joinLines(lines.filter(({ gift_is }) => !gift_is)).map((line) => [line.product_variant_id, line.base_unit_qty]),
  );
  const exceeding = order.return_order_detail_list.flatMap((line) => {
    const quantity = remaining.get(line.product_variant_id) ?? '0';
    const isExceeded = isPositive(minus(line.base_unit_qty, quantity, 4));
    return isExceeded
      ? [`${line.product_title} ${figureText(dividedBy(quantity, line.use_unit_rate))}${line.use_unit}`]
      : [];
  });
  const isWanted =
    !exceeding.length || (await confirm([t('more_than_received', { order_no, goods: joinNames(exceeding) })]));
  return isWanted ? preparation : undefined;
}
