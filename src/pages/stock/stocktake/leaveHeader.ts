// From the header of a stocktake to its goods.
import { showErrors, whileLoading } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { isEqual } from '@/core/equal';
import { Toast } from '@/core/overlay';
import type { User } from '@/core/rights/user';
import { t } from '@/core/texts';
import type { OpenDocument } from '@/machines/documents/open/openDocument';
import type { Stocktake } from './api';
import { copyStateOf, firstDownload } from './goodsCopy';
import { hasPickedGoods, keepCounts, makeLines, readLimits } from './lines';

/** What the phone has of the store's goods when the lines are made from them. */
type Available = 'all' | 'part';
/** A draft keeps store, warehouse and available goods as one text, such as "s1 1 fresh". */
const madeFor = ({ location_id, storehouse_num }: Stocktake, goods: Available): string =>
  `${location_id} ${storehouse_num} ${goods === 'all' ? 'fresh' : 'begun'}`;

/** Waits for the first download. If the phone has only a part of the goods, the user is asked. Undefined: not now. */
async function findAvailable({ location_id }: Stocktake): Promise<Available | undefined> {
  await firstDownload();
  const state = await copyStateOf(location_id);
  if (state === 'complete') return 'all';
  if (state === 'partial') return (await confirm([t('counts_a_part')], t('go_on_with_part'))) ? 'part' : undefined;
  Toast.fail(t('goods_not_whole'), 2);
  return undefined;
}
/** The goods that may be counted, and the lines. Undefined: some of that couldn't be read, and the user knows. */
async function prepareLines(
  order: Stocktake,
  user: User,
): Promise<Pick<Stocktake, 'limit_ids' | 'check_order_detail_list'> | undefined> {
  const { check_order_detail_list: previousLines } = order;
  const limits = await readLimits(order, { hasRules: Boolean(user.settings.only_corresponding_warehouse) });
  if (!limits) return undefined;
  if (hasPickedGoods(order)) return { ...limits, check_order_detail_list: previousLines };
  const response = await makeLines({ ...order, ...limits }, user);
  if (response.isFail()) {
    showErrors(response.fail());
    return undefined;
  }
  return { ...limits, check_order_detail_list: keepCounts(response.success().data, previousLines) };
}

/** Prepares the lines, and gives the page that comes next. Undefined: stay. */
export async function leaveHeader(
  document: OpenDocument<Stocktake>,
  user: User,
): Promise<'goods' | 'page' | undefined> {
  const order = document.get().values;
  const nextPage = hasPickedGoods(order) ? 'goods' : 'page';
  const hasLines = order.check_order_detail_list.length > 0;
  const isMadeOfAll = hasLines && order.made_for === madeFor(order, 'all');
  const isMadeOfPart = hasLines && order.made_for === madeFor(order, 'part');
  // Without reception, the user must still get back from the header to the count.
  if (isMadeOfAll || (isMadeOfPart && (await copyStateOf(order.location_id)) !== 'complete')) return nextPage;
  const available = hasPickedGoods(order) ? 'all' : await findAvailable(order);
  if (!available) return undefined;
  const changes = await whileLoading(prepareLines(order, user), t('loading_data'), 10);
  // Meanwhile the user may have left, come back, and changed the header or counted.
  if (!isEqual(document.get().values, order)) return undefined;
  if (!changes) return isMadeOfPart ? nextPage : undefined; // a count that has begun goes on with the lines that it has
  document.change((current) => ({ ...current, ...changes, made_for: madeFor(order, available) }));
  return nextPage;
}
