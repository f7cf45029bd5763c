// The receipts from which goods can be returned.
import { whileLoading } from '@/components/calls';
import { figureText } from '@/components/figures';
import { type Decimal, dividedBy, isPositive, minus, times } from '@/core/numbers';
import { locationAndZoneId } from '@/core/rights/scope';
import { hidesCosts, type User } from '@/core/rights/user';
import { dataIn } from '@/core/server/http';
import { joinNames, t } from '@/core/texts';
import type { DocumentFilter } from '@/machines/documents/description';
import { joinLines, timesRate } from '@/machines/documents/lines/lines';
import { findByNumber } from '@/machines/documents/list/listOf';
import type { DocumentSource } from '@/machines/documents/list/SourceChoice';
import { lineOf } from '@/machines/documents/open/documentLines';
import { emptyFilter, CREATED_OR_AUDITED, dayOf, listQuery } from '@/machines/documents/shared';
import {
  getReceiveOrderListByReturn,
  readReceipt,
  type Receipt,
  type ReceivedLine,
  type ReturnOrder,
  type ReturnOrderLine,
} from './api';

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
  ],
});

const priceText = (price: Decimal, unit: string): string => `${t('money_symbol')}${figureText(price)}/${unit}`;
const percentText = (rate?: Decimal): string => `${figureText(times(rate, 100))}%`;
/** Price and tax of a line that differ from those of its receipt: a colleague may have corrected them there. */
function describeCorrections(line: ReturnOrderLine, receivedLine: ReceivedLine): string[] {
  const { product_title: goods, base_unit_qty: count, use_unit: unit } = line;
  const { base_unit_price: receivedPrice, tax_rate: receivedTax } = receivedLine;
  const texts: string[] = [];
  if (times(count, line.base_unit_price, 2) !== times(count, receivedPrice, 2)) {
    const received = priceText(timesRate(receivedPrice, line.use_unit_rate, 8), unit);
    texts.push(t('received_at_other_price', { goods, received, returned: priceText(line.use_unit_price, unit) }));
  }
  const [received, returned] = [percentText(receivedTax), percentText(line.tax_rate)];
  if (received !== returned) texts.push(t('received_at_other_tax', { goods, received, returned }));
  return texts;
}
/**
 * How a return differs from its receipt, for the question before it is sent: a colleague may have returned the same goods
 * meanwhile, or corrected the receipt.
 */
export async function describeDifferences(order: ReturnOrder, user: User): Promise<string[]> {
  const { receive_order_id: id = '', receive_order_no: order_no } = order.receive_return_list?.[0] ?? {};
  if (!order_no) return [];
  const response = await findByNumber(receiptsOf(order.location_id, order.supplier_id), order_no, user);
  if (response.isFail()) return [];
  const receipt = response.success().data;
  // Not offered any more: all of it has gone back, or a colleague is correcting it. Then the service refuses the return,
  // and says why.
  if (!receipt && dataIn(await whileLoading(readReceipt({ id })))?.state_code !== 20) return [];
  const receivedLines = joinLines((receipt?.receive_order_detail_list ?? []).filter(({ gift_is }) => !gift_is));
  const returned = order.return_order_detail_list.map((line) => ({
    line,
    received: lineOf(receivedLines, line.product_variant_id),
  }));
  const exceeding = returned.flatMap(({ line, received: { base_unit_qty = '0' } = {} }) =>
    isPositive(minus(line.base_unit_qty, base_unit_qty, 4))
      ? `${line.product_title} ${figureText(dividedBy(base_unit_qty, line.use_unit_rate))}${line.use_unit}`
      : [],
  );
  return [
    ...(exceeding.length ? [t('more_than_received', { order_no, goods: joinNames(exceeding) })] : []),
    ...returned.flatMap(({ line, received }) =>
      received && !hidesCosts(user) ? describeCorrections(line, received) : [],
    ),
  ];
}
