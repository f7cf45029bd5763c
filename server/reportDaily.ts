// One day of the business, and the money that came in.
import { num } from '../src/core/numbers';
import {
  type DailyFigure,
  type DailyFigures,
  getBusiessAnalysisReportData,
} from '../src/pages/figures/reports/dailyApi';
import { getNewReceiptStatisticsData } from '../src/pages/figures/reports/receiptsApi';
import { matchesFilter, on } from './core/answer';
import {
  type SalesQuery,
  average,
  previousPeriod,
  grouped,
  growth,
  hourOf,
  hoursOf,
  incomeOf,
  isValid,
  keptOf,
  type Sale,
  sales,
  shopName,
  sumOf,
  yuan,
} from './core/ledger';
import { type Taking, takings } from './core/shifts';
import { type TopUp, topUps } from './topUps';

const figuresOf = (sold: readonly Sale[], saved: readonly TopUp[]): Record<DailyFigure, number> => ({
  order_spent_sum: incomeOf(sold),
  recharge_amount: sumOf(saved, ({ money, gift }) => money + gift),
  flow_money: sumOf(sold, ({ running }) => running),
  promotion_money: sumOf(sold, ({ discount }) => discount),
  total_refund_money: sumOf(sold, ({ refund }) => refund),
  order_price: average(incomeOf(sold), sold.filter(isValid).length),
});
function compared(now: Record<DailyFigure, number>, then: Record<DailyFigure, number>): DailyFigures {
  const fields = (Object.keys(now) as DailyFigure[]).flatMap((name) => [
    [name, yuan(now[name])],
    [`last_cycle_${name}`, yuan(then[name])],
    [`${name}_rate`, num(growth(now[name], then[name])).times(100).toString()],
  ]);
  return Object.fromEntries(fields) as DailyFigures;
}
/** What each group took, the best first. */
const ranked = <T>(rows: readonly T[], key: (row: T) => string, income: (row: T) => number) =>
  grouped(rows, key)
    .map(([name, own]) => ({ name, income: sumOf(own, income) }))
    .toSorted((one, other) => other.income - one.income)
    .map((row) => ({ name: row.name, order_spent_sum: yuan(row.income) }));
const ownIncome = ({ income }: { income: number }) => income;

on(getBusiessAnalysisReportData, (query) => {
  const asked: SalesQuery = {
    from: query.date_min,
    to: query.date_max,
    zone: query.location_zone_id,
    stores: query.location_id_list,
  };
  const before = previousPeriod(asked);
  const [sold, last] = [sales(asked), sales(before)];
  const saved = topUps(asked);
  const hours = hoursOf([...sold, ...last]);
  const during = (hour: string, all: readonly Sale[]) => yuan(incomeOf(all.filter((sale) => hourOf(sale) === hour)));
  return {
    ...compared(figuresOf(sold, saved), figuresOf(last, topUps(before))),
    order_unrefund_count: sold.filter(isValid).length,
    recharge_count: saved.length,
    app_business_order_spent_sum_analysis_bar_hour_list: hours.map((date_str) => ({
      date_str,
      order_spent_sum: during(date_str, sold),
      last_cycle_order_spent_sum: during(date_str, last),
    })),
    app_business_order_spent_sum_analysis_source_list: ranked(sold, ({ source }) => source, ownIncome).map(
      ({ name, ...row }) => ({ source: name, ...row }),
    ),
    app_customer_recharge_analysis_level_list: grouped(saved, ({ level }) => level).map(([level_name, own]) => ({
      level_name,
      recharge_amount: yuan(sumOf(own, ({ money, gift }) => money + gift)),
    })),
    app_business_order_spent_sum_analysis_location_list: ranked(sold, ({ store }) => store, ownIncome).map(
      ({ name, ...row }) => ({ location_name: shopName(name), ...row }),
    ),
    app_business_order_spent_sum_analysis_product_list: ranked(sold.flatMap(keptOf), ({ title }) => title, ownIncome)
      .slice(0, 10)
      .map(({ name, ...row }) => ({ product_title: name, ...row })),
  };
});

const KINDS = { business_revenue: '营业收入', deposit: '储值' } as const;
on(getNewReceiptStatisticsData, (query) => {
  const asked: SalesQuery = {
    from: query.created_at_min,
    to: query.created_at_max,
    zone: query.location_zone_id,
    stores: query.location_id_list,
    sources: query.operate_source_list,
  };
  const receipts = takings(asked).filter(({ kind }) =>
    matchesFilter(query.business_function_type_list, kind.toUpperCase()),
  );
  const moneyOf = (rows: readonly Taking[]) => sumOf(rows, ({ money }) => money);
  const byKind = (rows: readonly Taking[]) => grouped(rows, ({ kind }) => kind) as [Taking['kind'], Taking[]][];
  return {
    item_type_detail_list: byKind(receipts).map(([kind, own]) => ({
      item_type: KINDS[kind],
      money: yuan(moneyOf(own)),
    })),
    payment_method_list: grouped(receipts, ({ method }) => method)
      .toSorted(([, one], [, other]) => moneyOf(other) - moneyOf(one))
      .map(([item_type, own]) => ({
        item_type,
        sub_total: yuan(moneyOf(own)),
        ...Object.fromEntries(byKind(own).map(([kind, rows]) => [kind, yuan(moneyOf(rows))])),
      })),
  };
});
