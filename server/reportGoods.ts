// What was sold, by product and by category.
import { dividedBy, num } from '../src/core/numbers';
import {
  type AnalysisRow,
  type Compared,
  type CostRow,
  getProductAnalysisData,
  getProductCostGross,
  type Mark,
  type SalesFigures,
} from '../src/pages/figures/reports/goodsApi';
import {
  findSales,
  grouped,
  growth,
  keptOf,
  type Sale,
  salesBefore,
  type SalesQuery,
  shopName,
  type SoldLine,
  sumOf,
  yuan,
} from './core/ledger';
import { productOf } from './core/products';
import { sortedBy, listOf, matchesFilter, on, pageOf, withAddition } from './core/router';
import { productCategoryOf, typesAbove } from './productTypes';

type Line = SoldLine & { store: string };
/** A kit's money is shared out to what it holds, by number. */
function partsOf(line: SoldLine): SoldLine[] {
  const totalQuantity = sumOf(line.parts, ({ quantity }) => quantity) || 1;
  const remaining = {
    beforeDiscounts: line.beforeDiscounts,
    discount: line.discount,
    income: line.income,
    cost: line.cost,
  };
  return line.parts.map((part, at) => {
    const isLast = at === line.parts.length - 1;
    const share = (kind: keyof typeof remaining) => {
      const money = isLast ? remaining[kind] : Math.round((line[kind] * part.quantity) / totalQuantity);
      remaining[kind] -= money;
      return money;
    };
    return {
      ...part,
      parts: [],
      category: productOf(part.product_id)?.product_type_id ?? '',
      beforeDiscounts: share('beforeDiscounts'),
      discount: share('discount'),
      income: share('income'),
      cost: share('cost'),
    };
  });
}
/** How kits count: as what they are, as what they hold, or not at all. */
const linesByMode: Readonly<Record<string, (line: SoldLine) => readonly SoldLine[]>> = {
  PRODUCT_AND_KIT_PRODUCT: (line) => (line.parts.length ? partsOf(line) : [line]),
  PRODUCT: (line) => (line.parts.length ? [] : [line]),
  KIT: (line) => (line.parts.length ? [line] : []),
  KIT_PRODUCT: partsOf,
};
interface LineFilter {
  product_mode_type?: string;
  product_analysis_item_type_list?: unknown;
  product_type_id_list?: unknown;
  pos_staff_id_list?: unknown;
  query_name?: string;
}
function linesOf(sales: readonly Sale[], filter: LineFilter): Line[] {
  if (!matchesFilter(filter.product_analysis_item_type_list, 'PRODUCT')) return []; // nobody here pays for methods or bags alone
  const types = listOf(filter.product_type_id_list);
  const split = linesByMode[filter.product_mode_type ?? ''] ?? ((line: SoldLine) => [line]);
  return sales
    .filter(({ staff }) => matchesFilter(filter.pos_staff_id_list, staff))
    .flatMap((sale) =>
      keptOf(sale)
        .flatMap(split)
        .map((line) => ({ ...line, store: sale.store })),
    )
    .filter(
      ({ title, category }) =>
        title.includes(filter.query_name ?? '') &&
        (!types.length || typesAbove(category || '0').some((id) => types.includes(id))),
    );
}

const percent = (part: number, whole: number): string => (whole ? dividedBy(part * 100, whole, 2) : '0');
const quantityOf = (lines: readonly SoldLine[]) =>
  num(sumOf(lines, ({ quantity }) => quantity))
    .dp(3)
    .toNumber();
const sums = (lines: readonly SoldLine[]) => ({
  quantity: quantityOf(lines),
  beforeDiscounts: sumOf(lines, ({ beforeDiscounts }) => beforeDiscounts),
  discount: sumOf(lines, ({ discount }) => discount),
  income: sumOf(lines, ({ income }) => income),
  cost: sumOf(lines, ({ cost }) => cost),
});
/** A figure, what it was before, and how far it has moved. */
function withComparison<F extends string>(
  figure: F,
  current: number,
  previous: number,
  write: (amount: number) => string = yuan,
) {
  const mark: Mark = current > previous ? 'INCREASE' : current < previous ? 'DECREASE' : 'FLAT';
  return {
    [figure]: write(current),
    [`${figure}_data_compare`]: mark,
    [`${figure}_compare_rate`]: num(growth(current, previous)).times(100).toFixed(2),
    [`compare_${figure}`]: write(previous),
  } as unknown as Compared<F>;
}

const salesFigures = (lines: readonly SoldLine[]): SalesFigures => {
  const { quantity, beforeDiscounts, income, discount } = sums(lines);
  return {
    total_sales_qty: String(quantity),
    flow_money: yuan(beforeDiscounts),
    total_sales_money: yuan(income),
    total_discount_money: yuan(discount),
  };
};
const byStore = (lines: readonly Line[]) =>
  grouped(lines, ({ store }) => store).map(([id, storeLines]) => ({
    location_name: shopName(id),
    ...salesFigures(storeLines),
  }));
const byProduct = (lines: readonly Line[]) =>
  grouped(lines, ({ product_id }) => product_id).map(([, productLines]) => ({
    product_title: productLines[0]?.title ?? '',
    ...salesFigures(productLines),
    location_data_list: byStore(productLines),
  }));

const categoryName = (id = '') => productCategoryOf(id)?.name ?? '未关联商品类别';
on(getProductAnalysisData, (query) => {
  const salesQuery: SalesQuery = {
    from: query.created_at_min,
    to: query.created_at_max,
    stores: query.location_id_list,
    zone: query.location_zone_id,
    sources: query.operate_source_list,
  };
  const [currentLines, previousLines] = [
    linesOf(findSales(salesQuery), query),
    linesOf(salesBefore(salesQuery), query),
  ];
  const [total, previousTotal] = [sums(currentLines), sums(previousLines)];
  const isByType = query.statistics_dimension === 'PRODUCT_TYPE';
  const levels = query.product_type_dimension === 'ALL_CATEGORY' ? 2 : 1;
  const typesOf = ({ category }: Line) => typesAbove(category).toReversed();
  const key = (line: Line) => (isByType ? typesOf(line).slice(0, levels).join() : line.product_id);
  const previousByKey = new Map(grouped(previousLines, key));
  const rows = grouped(currentLines, key).map(([id, group]): AnalysisRow => {
    const [current, previous] = [sums(group), sums(previousByKey.get(id) ?? [])];
    const [first, second] = group[0] ? typesOf(group[0]) : [];
    return {
      product_title: isByType ? '' : (group[0]?.title ?? ''),
      product_type_name: categoryName(first),
      second_level_product_type_name: second ? categoryName(second) : '',
      real_total_sales_qty: String(current.quantity),
      total_sales_qty_percent: percent(current.quantity, total.quantity),
      flow_money: yuan(current.beforeDiscounts),
      flow_money_percent: percent(current.beforeDiscounts, total.beforeDiscounts),
      compare_flow_money: yuan(previous.beforeDiscounts),
      real_total_sales_money: yuan(current.income),
      real_total_sales_money_percent: percent(current.income, total.income),
      compare_real_total_sales_money: yuan(previous.income),
      total_discount_money: yuan(current.discount),
      total_discount_money_percent: percent(current.discount, total.discount),
      avg_total_sales_money: current.quantity ? yuan(current.income / current.quantity) : '0',
      total_cost_money: yuan(current.cost),
      total_gross_money: yuan(current.income - current.cost),
      total_gross_money_rate: percent(current.income - current.cost, current.income),
      ...(isByType ? { product_data_list: byProduct(group) } : { location_data_list: byStore(group) }),
    };
  });
  const summary = {
    ...withComparison('total_flow_money', total.beforeDiscounts, previousTotal.beforeDiscounts),
    ...withComparison('real_total_sales_money', total.income, previousTotal.income),
    ...withComparison('total_discount_money', total.discount, previousTotal.discount),
    ...withComparison('real_total_sales_qty', total.quantity, previousTotal.quantity, String),
  };
  return withAddition({ sales_analysis_report_list: pageOf(query, sortedBy(rows, query.sort_order)) }, { summary });
});

on(getProductCostGross, (query) => {
  const salesQuery: SalesQuery = {
    from: query.date_min,
    to: query.date_max,
    stores: query.location_id_list,
    zone: query.location_zone_id,
    sources: query.operate_source_list,
  };
  const [currentLines, previousLines] = [
    linesOf(findSales(salesQuery), query),
    linesOf(salesBefore(salesQuery), query),
  ];
  const [total, previousTotal] = [sums(currentLines), sums(previousLines)];
  const rows = grouped(currentLines, ({ product_id }) => product_id).map(([, productLines]): CostRow => {
    const { quantity, income, discount, cost } = sums(productLines);
    const flow = income + discount;
    return {
      product_title: productLines[0]?.title ?? '',
      total_sales_qty: String(quantity),
      total_sales_money: yuan(income),
      total_flow_money: yuan(flow),
      total_discount_money: yuan(discount),
      discount_rate: percent(income, flow),
      estimate_cost: yuan(cost),
      after_discount_gross_money: yuan(income - cost),
      after_discount_gross_rate: percent(income - cost, income),
      before_discount_gross_money: yuan(flow - cost),
      before_discount_gross_rate: percent(flow - cost, flow),
      platform_commission: '0',
    };
  });
  const margin = ({ income, cost }: typeof total) => Number(percent(income - cost, income));
  return {
    product_cost_analysis_report_list: pageOf(query, sortedBy(rows, query.sort_order)),
    ...withComparison(
      'after_discount_gross_money',
      total.income - total.cost,
      previousTotal.income - previousTotal.cost,
    ),
    ...withComparison('after_discount_gross_rate', margin(total), margin(previousTotal), (rate) => rate.toFixed(2)),
    ...withComparison('estimate_cost', total.cost, previousTotal.cost),
    ...withComparison('total_sales_money', total.income, previousTotal.income),
  };
});
