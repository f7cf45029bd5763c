import { rowsIn } from '@/core/server/http';
import { getOrderList } from '@/pages/orders';
import type { ReminderData } from './api';

const lists = [
  ['FULFILLMENT_DELIVERY', 'new_enable'],
  ['SOURCE_THIRD', 'new_platform_enable'],
  ['FUNCTION_TYPE_RESERVE', 'new_reserve_enable'],
] as const;
/**
 * The lists of orders still know what an answer told that got lost on its way: what was paid since then, for customers
 * order some time before they pay. Undefined: they can't be read now.
 */
export async function readMissed(location_id: string, since: string): Promise<ReminderData | undefined> {
  const found = await Promise.all(
    lists.map(([order_list_type]) =>
      getOrderList({
        order_list_type,
        location_id,
        date_type: 'CHECKOUT',
        created_at_min: since,
        credit_query_name: '',
        offset: 0,
        limit: 1,
      }),
    ),
  );
  if (found.some((one) => one.isFail() && one.fail().lost)) return undefined;
  const isNew = found.map((one) => rowsIn(one).length > 0);
  return Object.fromEntries(lists.flatMap(([, flag], at) => (isNew[at] ? [[flag, true]] : [])));
}
