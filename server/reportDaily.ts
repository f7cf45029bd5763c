// One day of the business, and the money that came in.
import { num } from '../src/core/numbers';
import {
  type DailyFigure,
  type DailyFigures,
  getBusiessAnalysisReportData,
} from '../src/pages/figures/reports/dailyApi';
import { getNewReceiptStatisticsData } from '../src/pages/figures/reports/receiptsApi';
import {
  average,
  findSales,
  grouped,
  growth,
  hourOf,
  hoursOf,
  incomeOf,
  isValid,
  keptOf,
  previousPeriod,
  type Sale,
  type SalesQuery,
  shopName,
  sumOf,
  yuan,
} from './core/ledger';
import { matchesFilter, on } from './core/router';
import { type Taking, takings } from './core/shifts';
import { type TopUp, topUps } from './topUps';

const figuresOf = (sales: readonly Sale[], deposits: readonly TopUp[]): Record<DailyFigure, number> => ({
  order_spent_sum: incomeOf(sales),
  recharge_amount: sumOf(deposits, ({ money, gift }) => money + gift),
  flow_money: sumOf(sales, ({ beforeDiscounts }) => beforeDiscounts),
  promotion_money: sumOf(sales, ({ discount }) => discount),
  total_refund_money: sumOf(sales, ({ refund }) => refund),
  order_price: average(incomeOf(sales), sales.filter(isValid).length),
});
function withComparison(current: Record<DailyFigure, number>, previous: Record<DailyFigure, number>): DailyFigures {
  const fields = (Object.keys(current) as DailyFigure[]).flatMap((name) => [
    [name, yuan(current[name])],
    [`last_cycle_${name}`, yuan(previous[name])],
    [`${name}_rate`, num(growth(current[name], previous[name])).times(100).toString()],
  ]);
  return Object.fromEntries(fields) as DailyFigures;
}
/** What each group took, the best first. */
const ranked = <T>(rows: readonly T[], key: (row: T) => string, income: (row: T) => number) =>
  grouped(rows, key)
    .map(([name, group]) => ({ name, income: sumOf(group, income) }))
    .toSorted((one, other) => other.income - one.income)
    .map((row) => ({ name: row.name, order_spent_sum: yuan(row.income) }));
const ownIncome = ({ income }: { income: number }) => income;

on(getBusiessAnalysisReportData, (query) => {
  const salesQuery: SalesQuery = {
    from: query.date_min,
    to: query.date_max,
    zone: query.location_zone_id,
    stores: query.location_id_list,
  };
  const previousQuery = previousPeriod(salesQuery);
  const [sales, previousSales] = [findSales(salesQuery), findSales(previousQuery)];
  const deposits = topUps(salesQuery);
  const hours = hoursOf([...sales, ...previousSales]);
  const incomeInHour = (hour: string, rows: readonly Sale[]) =>
    yuan(incomeOf(rows.filter((sale) => hourOf(sale) === hour)));
  return {
    ...withComparison(figuresOf(sales, deposits), figuresOf(previousSales, topUps(previousQuery))),
    order_unrefund_count: sales.filter(isValid).length,
    recharge_count: deposits.length,
    app_business_order_spent_sum_analysis_bar_hour_list: hours.map((date_str) => ({
      date_str,
      order_spent_sum: incomeInHour(date_str, sales),
      last_cycle_order_spent_sum: incomeInHour(date_str, previousSales),
    })),
    app_business_order_spent_sum_analysis_source_list: ranked(sales, ({ source }) => source, ownIncome).map(
      ({ name, ...row }) => ({ source: name, ...row }),
    ),
    app_customer_recharge_analysis_level_list: grouped(deposits, ({ level }) => level).map(([level_name, group]) => ({
      level_name,
      recharge_amount: yuan(sumOf(group, ({ money, gift }) => money + gift)),
    })),
    app_business_order_spent_sum_analysis_location_list: ranked(sales, ({ store }) => store, ownIncome).map(
      ({ name, ...row }) => ({ location_name: shopName(name), ...row }),
    ),
    app_business_order_spent_sum_analysis_product_list: ranked(sales.flatMap(keptOf), ({ title }) => title, ownIncome)
      .slice(0, 10)
      .map(({ name, ...row }) => ({ product_title: name, ...row })),
  };
});

const KINDS = { business_revenue: '营业收入', deposit: '储值' } as const;
on(getNewReceiptStatisticsData, (query) => {
  const salesQuery: SalesQuery = {
    from: query.created_at_min,
    to: query.created_at_max,
    zone: query.location_zone_id,
    stores: query.location_id_list,
    sources: query.operate_source_list,
  };
  const receipts = takings(salesQuery).filter(({ kind }) =>
    matchesFilter(query.business_function_type_list, kind.toUpperCase()),
  );
  const moneyOf = (rows: readonly Taking[]) => sumOf(rows, ({ money }) => money);
  const byKind = (rows: readonly Taking[]) => grouped(rows, ({ kind }) => kind) as [Taking['kind'], Taking[]][];
  return {
    item_type_detail_list: byKind(receipts).map(([kind, group]) => ({
      item_type: KINDS[kind],
      money: yuan(moneyOf(group)),
    })),
    payment_method_list: grouped(receipts, ({ method }) => method)
      .toSorted(([, one], [, other]) => moneyOf(other) - moneyOf(one))
      .map(([item_type, group]) => ({
        item_type,
        sub_total: yuan(moneyOf(group)),
        ...Object.fromEntries(byKind(group).map(([kind, rows]) => [kind, yuan(moneyOf(rows))])),
      })),
  };
});
