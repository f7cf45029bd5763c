// Group solitaire: activities, and what customers order in them.
import { addDays, formatDate, MOMENT, parseDate } from '../src/core/dates/values';
import { isPositive, num, times } from '../src/core/numbers';
import * as api from '../src/pages/customers/marketing/group-solitaire/api';
import { keepActivities, now, storeNames } from './core/activities';
import { on, pageOf, refuse, textOf } from './core/answer';
import { productWith } from './core/products';
import { hasChain } from './core/world';
import { customers } from './seed/customers';
import { goodsPicture } from './seed/goods';

type Kept = api.SolitaireBody & { id: string; created_at: string; ended?: true };
type Goods = Kept['group_relay_product_variant_list'][number];

const inDays = (days: number) => formatDate(addDays(new Date(), days));
const sold = (id: string, group_relay_price: string, group_relay_inventory = '200', order_limit_qty = '-1'): Goods => ({
  product_id: id,
  product_variant_id: id,
  group_relay_price,
  group_relay_inventory,
  order_limit_qty,
});
/** `days`: the first and the last one, counted from today; the goods are fetched in the two days that follow. */
const seeded = (
  id: string,
  activity_name: string,
  [first, last]: readonly [number, number],
  goods: readonly [Goods, ...Goods[]],
  more: Partial<Kept> = {},
): Kept => ({
  id,
  created_at: `${inDays(Math.min(first - 2, -1))} 14:20:00`,
  create_location_zone_id: 'z0',
  activity_name,
  start_date_time: `${inDays(first)} 00:00:00`,
  end_date_time: `${inDays(last)} 23:59:59`,
  pick_start_date_time: `${inDays(last + 1)} 09:00:00`,
  pick_end_date_time: `${inDays(last + 2)} 21:00:00`,
  activity_image_url: goodsPicture(goods[0].product_variant_id).src,
  activity_intro: '群内接龙，次日到店自提。',
  group_relay_product_variant_list: [...goods],
  group_relay_sale_channel_list: [{ sale_channel_id: 'sc2', sale_channel_name: 'ONLINE_STORE' }],
  location_suitable_to: 'ALL_LOCATION',
  group_relay_location_list: [],
  total_limit_is: false,
  total_limit: '',
  customer_total_limit_is: true,
  customer_total_limit: '5',
  payment_limit_is: false,
  group_relay_payment_list: [],
  group_relay_apply_customer_tag_list: [],
  share_title: activity_name,
  share_image_url: '',
  ...more,
});
const first = (): Kept[] => [
  seeded('1', '全麦吐司接龙', [-40, -35], [sold('v12', '10.9')]),
  seeded('2', '早餐牛奶接龙', [-9, 3], [sold('v10', '21.9')], { ended: true }),
  seeded('3', '周末果蔬接龙', [-2, 5], [sold('v9', '3.9', '120', '3'), sold('v6', '7.9')]),
  seeded('4', '邻里鸡蛋接龙', [-1, 6], [sold('v13', '1.2', '80')], {
    ...(hasChain() && { create_location_id: 's1', create_location_zone_id: undefined }),
    location_suitable_to: 'APPOINT_LOCATION_COLLECTION',
    group_relay_location_list: [{ location_id: 's1' }],
  }),
  seeded('5', '年货接龙', [4, 14], [sold('v17', '59.9'), sold('v19', '85')]),
];
const all = keepActivities<Kept>({
  states: { waiting: 'NOT_STARTED', running: 'IN_PROGRESS', ended: 'ENDED', past: 'EXPIRED' },
  period: ({ start_date_time, end_date_time }) => [start_date_time, end_date_time],
  // "All but these" sells in too many to name.
  stores: ({ location_suitable_to: scope, group_relay_location_list: list }) =>
    scope === 'APPOINT_LOCATION_COLLECTION' ? list.map(({ location_id }) => location_id) : undefined,
  first,
});

/** With today's names and prices of the goods. */
function told({ ended, ...row }: Kept) {
  return {
    ...row,
    state: all.stateOf({ ...row, ended }),
    group_relay_product_variant_list: row.group_relay_product_variant_list.map((goods) => {
      const product = productWith(goods.product_variant_id);
      const variant = product?.product_variant_list.find(({ id }) => id === goods.product_variant_id);
      return {
        ...goods,
        product_title: product?.title,
        product_variant_title: variant?.title,
        origin_price: variant?.price,
      };
    }),
    group_relay_location_list: storeNames(row.group_relay_location_list),
  };
}
function checked(sent: api.SolitaireBody): api.SolitaireBody {
  if (!textOf(sent.activity_name).trim()) refuse('请输入活动名称');
  const { start_date_time: start, end_date_time: end, pick_start_date_time: from, pick_end_date_time: to } = sent;
  if (!start || !end || start > end) refuse('活动时间不正确');
  if (from < end || to < from) refuse('自提时间不正确');
  if (!sent.group_relay_sale_channel_list.length) refuse('请选择销售渠道');
  if (!sent.group_relay_product_variant_list.length) refuse('请选择商品');
  for (const { product_variant_id, group_relay_price } of sent.group_relay_product_variant_list) {
    if (!productWith(product_variant_id)) refuse('商品不存在，可能已被删除');
    if (!isPositive(group_relay_price)) refuse('活动价必须大于 0');
  }
  if (sent.location_suitable_to !== 'ALL_LOCATION' && !sent.group_relay_location_list.length) refuse('请选择门店');
  return sent;
}
on(api.getGroupReply, ({ state_list: states, start_date_time: from, end_date_time: to, ...query }) =>
  all.list({ ...query, states, from, to }).map(told),
);
on(api.showGroupReply, ({ id }) => told(all.find(id)));
on(api.saveGroupReply, (body) => all.add(checked(body)));
on(api.updateGroupReply, (body) => all.change(body.id, checked(body)));
on(api.endGroupReply, ({ id }) => all.end(id));
on(api.delGroupReply, ({ id }) => all.drop(id));

/** Those of the first day have been running: customers have ordered. */
on(api.readGroupReplyData, ({ id, ...page }) => {
  const one = all.find(id);
  const begun = parseDate(one.start_date_time) ?? new Date();
  const count = Number(id) <= first().length && one.start_date_time < now() ? 34 : 0;
  const orders = Array.from({ length: count }, (_, at): api.GroupReplyUse => {
    const goods = one.group_relay_product_variant_list[at % one.group_relay_product_variant_list.length];
    const qty = 1 + (at % 3);
    return {
      id: `${id}-${at + 1}`,
      created_at: formatDate(
        new Date(
          begun.getTime() +
            num(at)
              .times(37 * 60_000)
              .toNumber(),
        ),
        MOMENT,
      ),
      customer_name: customers[at]?.name.trim() || '微信用户',
      product_title: productWith(goods?.product_variant_id ?? '')?.title ?? '',
      order_qty: qty,
      order_money: times(goods?.group_relay_price, qty, 2),
    };
  });
  return pageOf(page, orders.toReversed(), ({ customer_name }) => customer_name);
});
