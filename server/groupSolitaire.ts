// Group solitaire: activities, and what customers order in them.
import { addDays, formatDate, MOMENT, parseDate } from '../src/core/dates/dates';
import { isPositive, num, times } from '../src/core/numbers';
import * as api from '../src/pages/customers/marketing/group-solitaire/api';
import { keepActivities, now, storeNames } from './core/activities';
import { productWith } from './core/products';
import { on, pageOf, refuse, textOf } from './core/router';
import { hasChain } from './core/world';
import { customers } from './seed/customers';
import { goodsPicture } from './seed/goods';

type Activity = api.SolitaireBody & { id: string; created_at: string; ended?: true };
type Goods = Activity['group_relay_product_variant_list'][number];

const inDays = (days: number) => formatDate(addDays(new Date(), days));
const offer = (
  id: string,
  group_relay_price: string,
  group_relay_inventory = '200',
  order_limit_qty = '-1',
): Goods => ({
  product_id: id,
  product_variant_id: id,
  group_relay_price,
  group_relay_inventory,
  order_limit_qty,
});
/** `days`: the first and the last one, counted from today; the goods are fetched in the two days that follow. */
const seedActivity = (
  id: string,
  activity_name: string,
  [first, last]: readonly [number, number],
  goods: readonly [Goods, ...Goods[]],
  overrides: Partial<Activity> = {},
): Activity => ({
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
  ...overrides,
});
const firstActivities = (): Activity[] => [
  seedActivity('1', '全麦吐司接龙', [-40, -35], [offer('v12', '10.9')]),
  seedActivity('2', '早餐牛奶接龙', [-9, 3], [offer('v10', '21.9')], { ended: true }),
  seedActivity('3', '周末果蔬接龙', [-2, 5], [offer('v9', '3.9', '120', '3'), offer('v6', '7.9')]),
  seedActivity('4', '邻里鸡蛋接龙', [-1, 6], [offer('v13', '1.2', '80')], {
    ...(hasChain() && { create_location_id: 's1', create_location_zone_id: undefined }),
    location_suitable_to: 'APPOINT_LOCATION_COLLECTION',
    group_relay_location_list: [{ location_id: 's1' }],
  }),
  seedActivity('5', '年货接龙', [4, 14], [offer('v17', '59.9'), offer('v19', '85')]),
];
const activities = keepActivities<Activity>({
  states: { waiting: 'NOT_STARTED', running: 'IN_PROGRESS', ended: 'ENDED', past: 'EXPIRED' },
  period: ({ start_date_time, end_date_time }) => [start_date_time, end_date_time],
  // "All but these" sells in too many to name.
  stores: ({ location_suitable_to: scope, group_relay_location_list: list }) =>
    scope === 'APPOINT_LOCATION_COLLECTION' ? list.map(({ location_id }) => location_id) : undefined,
  first: firstActivities,
});

/** With today's names and prices of the goods. */
function toAnswer({ ended, ...row }: Activity) {
  return {
    ...row,
    state: activities.stateOf({ ...row, ended }),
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
function validated(body: api.SolitaireBody): api.SolitaireBody {
  if (!textOf(body.activity_name).trim()) refuse('请输入活动名称');
  const { start_date_time: start, end_date_time: end, pick_start_date_time: from, pick_end_date_time: to } = body;
  if (!start || !end || start > end) refuse('活动时间不正确');
  if (from < end || to < from) refuse('自提时间不正确');
  if (!body.group_relay_sale_channel_list.length) refuse('请选择销售渠道');
  if (!body.group_relay_product_variant_list.length) refuse('请选择商品');
  for (const { product_variant_id, group_relay_price } of body.group_relay_product_variant_list) {
    if (!productWith(product_variant_id)) refuse('商品不存在，可能已被删除');
    if (!isPositive(group_relay_price)) refuse('活动价必须大于 0');
  }
  if (body.location_suitable_to !== 'ALL_LOCATION' && !body.group_relay_location_list.length) refuse('请选择门店');
  return body;
}
on(api.getGroupReply, ({ state_list: states, start_date_time: from, end_date_time: to, ...query }) =>
  activities.list({ ...query, states, from, to }).map(toAnswer),
);
on(api.showGroupReply, ({ id }) => toAnswer(activities.find(id)));
on(api.saveGroupReply, (body) => activities.add(validated(body)));
on(api.updateGroupReply, (body) => activities.change(body.id, validated(body)));
on(api.endGroupReply, ({ id }) => activities.end(id));
on(api.delGroupReply, ({ id }) => activities.drop(id));

/** Those of the first day have been running: customers have ordered. */
on(api.readGroupReplyData, ({ id, ...page }) => {
  const activity = activities.find(id);
  const startedAt = parseDate(activity.start_date_time) ?? new Date();
  const count = Number(id) <= firstActivities().length && activity.start_date_time < now() ? 34 : 0;
  const orders = Array.from({ length: count }, (_, at): api.GroupReplyUse => {
    const goods = activity.group_relay_product_variant_list[at % activity.group_relay_product_variant_list.length];
    const qty = 1 + (at % 3);
    return {
      id: `${id}-${at + 1}`,
      created_at: formatDate(
        new Date(
          startedAt.getTime() +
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
