// What coupons have brought in: made of those that customers hold, and of the orders that they were used for.
import { dividedBy, isZero, num, plus, times } from '../src/core/numbers';
import * as api from '../src/pages/customers/marketing/coupons/api';
import { matchesFilter, on } from './core/router';
import { storesInSight } from './core/tokens';
import { coupons, templateOf } from './coupons';
import { allOrders } from './orders';

const isInPeriod = (moment: string, from = '', to = '9') => moment >= from && moment <= to;
on(api.getDiscountTicketAnalyzeApp, (query) => {
  const issued = [...coupons().values()].filter(({ discount_id, created_at }) => {
    const { discount, discount_state = '' } = templateOf(discount_id);
    return (
      isInPeriod(created_at, query.date_min, query.date_max) &&
      matchesFilter(query.discount_id_list, discount_id) &&
      matchesFilter(query.state_list, discount_state) &&
      ['ALL', discount.discount_type].includes(query.discount_type_list)
    );
  });
  const visible = storesInSight();
  const used = issued.flatMap(({ used: use, customer_id }) =>
    use &&
    !query.usage_memo && // nobody has written one
    visible.has(use.store) &&
    isInPeriod(use.at, query.checkout_date_min, query.checkout_date_max) &&
    matchesFilter(query.checkout_location_id_list, use.store) &&
    matchesFilter(query.checkout_source_list, use.source)
      ? [{ customer_id, order: use.order ? allOrders().get(use.order) : undefined }]
      : [],
  );
  const sum = (field: 'order_money' | 'detail_ticket_money_sum' | 'order_payable_money') =>
    used.reduce((total, { order }) => plus(total, order?.[field]), '0');
  const [reduction, income] = [sum('detail_ticket_money_sum'), sum('order_payable_money')];
  const customerIds = new Set(used.map(({ customer_id }) => customer_id));
  const rate = (part: string | number, whole: string | number) =>
    isZero(whole) ? '0' : times(dividedBy(part, whole), 100, 2);
  return {
    total_sale_money: sum('order_money'),
    checkout_money: reduction,
    pull_money: income,
    pull_rate: rate(income, reduction),
    pull_customer_count: customerIds.size,
    pull_new_customer_count: [...customerIds].filter((id) => id.startsWith('n')).length,
    give_count: issued.length,
    checkout_count: used.length,
    checkout_rate: rate(used.length, issued.length),
    sale_income: num(0).toFixed(),
  };
});
