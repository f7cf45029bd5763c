// Group buying: activities, and the groups that customers open.
import { addDays, formatDate, MOMENT } from '../src/core/dates/dates';
import { isPositive, times } from '../src/core/numbers';
import * as api from '../src/pages/customers/marketing/group-buying/api';
import { keepActivities, storeNames } from './core/activities';
import { productWith } from './core/products';
import { listOf, on, pageOf, refuse, textOf } from './core/router';
import { hasChain } from './core/world';
import { customers } from './seed/customers';
import { goodsPicture } from './seed/goods';

type Activity = api.GroupBuyingBody & { id: string; created_at: string; ended?: true };

const inDays = (days: number) => formatDate(addDays(new Date(), days));
/** `days`: the first and the last one, counted from today. */
const seedActivity = (
  id: string,
  title: string,
  [first, last]: readonly [number, number],
  [goods, price]: readonly [string, string],
  overrides: Partial<Activity> = {},
): Activity => ({
  id,
  created_at: `${inDays(first - 3)} 09:30:00`,
  create_location_zone_id: 'z0',
  title,
  activity_type: 'DEFAULT',
  activity_date_type: 'FIXED_DATE',
  process_at_min: `${inDays(first)} 00:00:00`,
  process_at_max: `${inDays(last)} 23:59:59`,
  ticket_superposition_is: false,
  group_success_customer_count: 3,
  group_success_day: 1,
  group_success_hour: 0,
  group_success_minute: 0,
  share_title: title,
  share_image_url: '',
  activity_img_url: goodsPicture(goods).src,
  gather_together_enable: true,
  virtual_success_enable: false,
  inventory_show_enable: true,
  sale_volumns_show_enable: true,
  virtual_sale_volumns: 0,
  over_sale_enable: false,
  new_customer_join_is: false,
  fulfillment_type_list: ['SELF_PICK'],
  group_buying_variant_list: [{ product_id: goods, variant_id: goods, inventory: '200', price }],
  location_scope: 'ALL',
  group_buying_location_list: [],
  buy_limit_type: 'UNLIMITED',
  payment_limit_is: false,
  group_buying_payment_list: [],
  ...overrides,
});
const firstActivities = (): Activity[] => [
  seedActivity('1', '开业三人团', [-60, -30], ['v1', '4.8']),
  seedActivity('2', '早餐拼团', [-20, 10], ['v12', '10.8'], { ended: true }),
  seedActivity('3', '金奇异果阶梯团', [-5, 12], ['v9', '4.5'], {
    activity_type: 'CUSTOMER_STEP',
    group_buying_customer_step_list: [
      { group_success_customer_count: '3', price: '4.2' },
      { group_success_customer_count: '10', price: '3.8' },
    ],
  }),
  seedActivity('4', '邻里牛奶团', [-2, 14], ['v10', '21.9'], {
    ...(hasChain() && { create_location_id: 's1', create_location_zone_id: undefined }),
    location_scope: 'APPOINT',
    group_buying_location_list: [{ location_id: 's1' }],
  }),
  seedActivity('5', '晚市拼团', [3, 17], ['v5', '4.5'], {
    activity_date_type: 'CYCLE_DATE',
    process_at_min: undefined,
    process_at_max: undefined,
    cycle_repeat_start_date: inDays(3),
    cycle_repeat_end_date: inDays(17),
    cycle_repeat_start_time: '17:00:00',
    cycle_repeat_end_time: '21:00:00',
  }),
];
const periodOf = (activity: api.GroupBuyingBody): [string, string] =>
  activity.activity_date_type === 'FIXED_DATE'
    ? [textOf(activity.process_at_min), textOf(activity.process_at_max)]
    : [
        `${activity.cycle_repeat_start_date} ${activity.cycle_repeat_start_time}`,
        `${activity.cycle_repeat_end_date} ${activity.cycle_repeat_end_time}`,
      ];
const activities = keepActivities<Activity>({
  states: { waiting: 'UNBEGIN', running: 'PROCESSING', ended: 'END', past: 'EXPIRED' },
  period: periodOf,
  stores: ({ location_scope, group_buying_location_list: list }) =>
    location_scope === 'ALL' ? undefined : list.map(({ location_id }) => location_id),
  first: firstActivities,
});

/** With today's names and prices of the goods. */
function toAnswer(activity: Activity) {
  const { ended: _, ...row } = activity;
  return {
    ...row,
    status: activities.stateOf(activity),
    max_buy_qty: row.max_buy_qty ?? null,
    max_buy_times: row.max_buy_times ?? null,
    group_buying_variant_list: row.group_buying_variant_list.map((goods) => {
      const product = productWith(goods.variant_id);
      const variant = product?.product_variant_list.find(({ id }) => id === goods.variant_id);
      return {
        ...goods,
        product_title: product?.title,
        variant_title: variant?.title,
        original_price: variant?.price,
      };
    }),
    group_buying_location_list: storeNames(row.group_buying_location_list),
  };
}
function validated(body: api.GroupBuyingBody): api.GroupBuyingBody {
  if (!textOf(body.title).trim()) refuse('请输入活动名称');
  if (body.title.length > 15) refuse('活动名称不能超过 15 个字');
  const [start, end] = periodOf(body);
  if (!start || !end || start > end) refuse('活动时间不正确');
  if (!body.group_buying_variant_list.length) refuse('请选择商品');
  for (const { variant_id, price } of body.group_buying_variant_list) {
    if (!productWith(variant_id)) refuse('商品不存在，可能已被删除');
    if (!isPositive(price)) refuse('活动价必须大于 0');
  }
  if (body.location_scope !== 'ALL' && !body.group_buying_location_list.length) refuse('请选择门店');
  return body;
}
on(api.getGroupBuying, ({ status_list, activity_type_list, date_at_min, date_at_max, ...query }) => {
  const types = listOf(activity_type_list);
  const matchesType = ({ activity_type }: Activity) => !types.length || types.includes(activity_type);
  return activities
    .list({ ...query, states: status_list, from: date_at_min, to: date_at_max }, matchesType)
    .map(toAnswer);
});
on(api.showGroupBuying, ({ id }) => toAnswer(activities.find(id)));
on(api.saveGroupBuying, (body) => activities.add(validated(body as api.GroupBuyingBody)));
on(api.updateGroupBuying, ({ id, ...body }) => activities.change(id, validated(body as api.GroupBuyingBody)));
on(api.endGroupBuying, ({ id }) => activities.end(id));
on(api.delGroupBuying, ({ id }) => activities.drop(id));

/** Customers have opened groups of what was there on the first day: one every five hours, until now or until its end. */
on(api.readGroupBuyingData, ({ id, ...page }) => {
  const activity = activities.find(id);
  const [start, end] = periodOf(activity);
  const [{ price } = { price: '0' }] = activity.group_buying_variant_list;
  const last = activity.ended ? new Date(`${inDays(-2)} 20:00:00`) : new Date();
  const groups = (Number(id) <= firstActivities().length ? customers : []).map(
    ({ name }, at): api.GroupBuyingResult => {
      const openedAt = new Date(last.getTime() - (at * 5 + 1) * 3_600_000);
      const isOpen = !activity.ended && at < 2;
      const isFull = !isOpen && at % 4 !== 3;
      const customerCount = activity.group_success_customer_count - (isFull ? 0 : 1);
      return {
        id: `${id}-${at + 1}`,
        created_at: formatDate(openedAt, MOMENT),
        customer_name: name.trim() || '微信用户',
        customer_count: customerCount,
        order_money: times(price, customerCount, 2),
        state: isOpen ? 'PROCESSING' : isFull ? 'SUCCESS' : 'FAIL',
      };
    },
  );
  const inPeriod = groups.filter(({ created_at: at }) => at >= start && at <= end);
  return pageOf(page, inPeriod, ({ customer_name }) => customer_name);
});
