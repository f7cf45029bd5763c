import { joinNames, t, type TextKey } from '@/core/texts';
import type { PrintRule } from './api';

/** What each printed document is called, in the order in which a rule names them. */
const BILLS = {
  PRE_BILL: 'pre_bill',
  SALE_BILL: 'sale_bill',
  REFUND_BILL: 'refund_bill',
  ONLINE_ORDER_BILL: 'online_order_bill',
  RECHARGE_BILL: 'recharge_bill',
  SHIFT_BILL: 'shift_bill',
} as const satisfies Readonly<Record<string, TextKey>>;
const LABELS = { DRINK_LABEL: 'drink_label', PRODUCE_LABEL: 'produce_label' } as const;
const KITCHEN = {
  KITCHEN_TOTAL: 'kitchen_total',
  KITCHEN_DETAIL: 'kitchen_detail',
  KITCHEN_RETURN: 'kitchen_return',
  KITCHEN_RUSH: 'kitchen_rush',
} as const;
const BILL_INFO: Readonly<Record<string, TextKey>> = { ...BILLS, ...LABELS, ...KITCHEN };

/** The documents of a rule and their copies. Those that the app has no name for are left out. */
export function documentsOf({ print_rule_order_info_list: rows = [] }: PrintRule, labels: boolean): string {
  const order = Object.keys(labels ? LABELS : BILLS);
  const names = rows
    .flatMap(({ order_print_type: type, print_copies }) => {
      const name = Object.hasOwn(BILL_INFO, type) ? BILL_INFO[type] : undefined;
      return name
        ? [{ at: order.indexOf(type), text: t('printed_copies', { name: t(name), copies: print_copies }) }]
        : [];
    })
    .toSorted((a, b) => a.at - b.at)
    .map(({ text }) => text);
  return joinNames(names, '，');
}
