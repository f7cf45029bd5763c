// From the header of a stocktake to its goods. "Next" finds one of these cases:
// 1. The draft has lines for this warehouse, made from all goods of the store: the count goes on with them.
// 2. They were made while the phone had only a part of the goods, and it still has no more: the same.
// 3. There are no lines yet, or they are for another warehouse, or the phone has all goods by now: the lines are made
//    anew, and keep their counts. If only a part of the goods is there, the user is asked first.
// Goods that the user picks one by one need no download, so these lines always count as made from all goods.
import { showErrors, whileLoading } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { isEqual } from '@/core/equal';
import { Toast } from '@/core/overlay';
import type { User } from '@/core/rights/user';
import { t } from '@/core/texts';
import type { OpenDocument } from '@/machines/documents/open/createOpenDocument';
import type { Stocktake } from './api';
import { copyStateOf, firstDownload } from './goodsCopy';
import { hasPickedGoods, keepCounts, makeLines, readLimits } from './lines';

/** What the phone has of the store's goods when the lines are made from them. */
type GoodsOnPhone = 'all' | 'part';
/**
 * `made_for`: store, warehouse and goods on the phone as one text, such as "s1 1 fresh". Stored drafts call all goods
 * "fresh", and a part of them "begun".
 */
const madeFor = ({ location_id, storehouse_num }: Stocktake, goods: GoodsOnPhone): string =>
  `${location_id} ${storehouse_num} ${goods === 'all' ? 'fresh' : 'begun'}`;

/** Waits for the first download. If the phone has only a part of the goods, the user is asked. Undefined: not now. */
async function awaitGoods({ location_id }: Stocktake): Promise<GoodsOnPhone | undefined> {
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
  const isMadeFromAll = hasLines && order.made_for === madeFor(order, 'all');
  const isMadeFromPart = hasLines && order.made_for === madeFor(order, 'part');
  if (isMadeFromAll) return nextPage;
  // Without reception, the user must still get back from the header to the count.
  if (isMadeFromPart && (await copyStateOf(order.location_id)) !== 'complete') return nextPage;

  const goodsOnPhone = hasPickedGoods(order) ? 'all' : await awaitGoods(order);
  if (!goodsOnPhone) return undefined;
  const changes = await whileLoading(prepareLines(order, user), t('loading_data'), 10);
  // Meanwhile the user may have left, come back, and changed the header or counted.
  if (!isEqual(document.get().values, order)) return undefined;
  if (!changes) return isMadeFromPart ? nextPage : undefined; // a count that has begun goes on with the lines that it has
  document.change((current) => ({ ...current, ...changes, made_for: madeFor(order, goodsOnPhone) }));
  return nextPage;
}
