import { num } from '@/core/numbers';
import { makerOf } from '@/core/rights/recordRights';
import type { User } from '@/core/rights/user';
import { t } from '@/core/texts';
import { activityPriceFault, urlOf } from '../formFields';
import { dayOf, timeOf } from '../period';
import type { GroupBuying, GroupBuyingRecord, ActivityTimes } from './groupBuying';

const MAX_CUSTOMERS = '10000';
export const hasPurchaseLimit = ({ buy_limit_type }: GroupBuying) => buy_limit_type === 'LIMIT';
/** One price for a group, or a lower one with each step. */
export const GROUP_TYPES = { DEFAULT: 'conmon_group', CUSTOMER_STEP: 'step_group' } as const;
export const inSteps = ({ activity_type }: Pick<GroupBuying, 'activity_type'>) => activity_type === 'CUSTOMER_STEP';
export const stepName = (at: number): string => t('group_step', { step: at + 1 });
export const MIN_CUSTOMERS = 2;
/** Each step needs more customers than the one before. */
export function stepFault({ group_buying_customer_step_list: steps }: GroupBuying, at: number): string | undefined {
  const count = steps[at]?.group_success_customer_count;
  if (num(count).gt(MAX_CUSTOMERS)) return t('not_gt_10000');
  if (at === 0) return num(count).lt(MIN_CUSTOMERS) ? t('number_least', { limit: MIN_CUSTOMERS }) : undefined;
  const before = steps[at - 1]?.group_success_customer_count;
  return num(count).gt(num(before)) ? undefined : t('number_must_gt_step', { stepNumber: stepName(at - 1) });
}
/** More customers pay no more than fewer. */
export function stepPriceFault({ group_buying_customer_step_list: steps }: GroupBuying, at: number) {
  const { price = '' } = steps[at] ?? {};
  const fault = activityPriceFault(price, 'enter_group_price');
  const before = steps[at - 1]?.price;
  if (fault || !before || num(price).lte(num(before))) return fault;
  return t('price_must_not_gt_step', { stepNumber: stepName(at - 1) });
}
/** The lowest price, which the largest group pays. */
export const lowestPrice = ({
  group_buying_customer_step_list: steps = [],
}: Pick<GroupBuyingRecord, 'group_buying_customer_step_list'>) =>
  steps
    .map(({ price }) => num(price))
    .reduce((least, price) => (price.lt(least) ? price : least), num(steps[0]?.price));
const timesOf = ({ activity_date_type, period: { start, end } }: GroupBuying): ActivityTimes =>
  activity_date_type === 'FIXED_DATE'
    ? { process_at_min: start, process_at_max: end }
    : {
        cycle_repeat_start_date: dayOf(start),
        cycle_repeat_end_date: dayOf(end),
        cycle_repeat_start_time: timeOf(start),
        cycle_repeat_end_time: timeOf(end),
      };
const toNumber = (figure: string): number => num(figure).toNumber();
/** The body of a save; the id of a stored activity is in the address. */
export const groupBuyingBody = (values: GroupBuying, user: Pick<User, 'scope'>) => ({
  ...(!values.id && makerOf(user)),
  title: values.title,
  activity_type: values.activity_type,
  activity_date_type: values.activity_date_type,
  ...timesOf(values),
  ticket_superposition_is: values.ticket_superposition_is,
  group_success_customer_count: toNumber(values.group_success_customer_count),
  group_success_day: toNumber(values.group_success_day),
  group_success_hour: toNumber(values.group_success_hour),
  group_success_minute: toNumber(values.group_success_minute),
  ...(inSteps(values) && { group_buying_customer_step_list: values.group_buying_customer_step_list }),
  share_title: values.share_title,
  share_image_url: urlOf(values.sharePicture),
  activity_img_url: urlOf(values.activityPicture),
  gather_together_enable: values.gather_together_enable,
  virtual_success_enable: values.virtual_success_enable,
  inventory_show_enable: values.inventory_show_enable,
  sale_volumns_show_enable: values.sale_volumns_show_enable,
  virtual_sale_volumns: toNumber(values.virtual_sale_volumns),
  over_sale_enable: values.over_sale_enable,
  new_customer_join_is: values.new_customer_join_is,
  fulfillment_type_list: values.fulfillment_type_list,
  group_buying_variant_list: Object.values(values.goods).map(({ product_id, variant_id, inventory, price }) => ({
    product_id,
    variant_id,
    inventory,
    price,
  })),
  location_scope: values.location_scope,
  group_buying_location_list:
    values.location_scope === 'ALL' ? [] : values.locationList.map(({ id }) => ({ location_id: id })),
  buy_limit_type: values.buy_limit_type,
  ...(hasPurchaseLimit(values) && { max_buy_qty: values.max_buy_qty, max_buy_times: values.max_buy_times }),
  payment_limit_is: values.payment_limit_is,
  group_buying_payment_list: values.group_buying_payment_list,
});
