// A dish of an order in words.
import { isPositive, isZero, num, over } from '@/core/numbers';
import type { LineProperty, TableLine } from './api';

/** An order counts for the whole line, people count for each dish. */
const counted = (properties: readonly LineProperty[] = [], of: TableLine['order_detail_total_qty']): string[] =>
  properties.map(({ property_value_name = '', property_value_qty }) => {
    const each = isPositive(of) ? num(over(property_value_qty, of)) : num(0);
    return each.gt(1) ? `${property_value_name}x${each.toString()}` : property_value_name;
  });
/** "大杯/珍珠x2", and of a kit "薯条x1、可乐(大杯/加冰)x2". "variant": whether its variant is named. */
export function orderLineText(line: TableLine, variant = !line.is_single_variant): string {
  const { product_variant_title, property_list, order_detail_total_qty: count } = line;
  const own = [variant && product_variant_title, ...counted(property_list, count)].filter(Boolean).join('/');
  const items = (line.order_detail_kit_list ?? []).map((item) => {
    const option = item.kit_detail_product_variant_option1 && item.kit_detail_product_variant_title;
    const details = [option, ...counted(item.order_kit_detail_property_list, item.kit_detail_qty)].filter(Boolean);
    const each = over(item.kit_detail_qty, isZero(count) ? 1 : count);
    const number = isZero(each) ? '' : `x${each}`; // all of it came back
    return `${item.kit_detail_product_title ?? ''}${details.length ? `(${details.join('/')})` : ''}${number}`;
  });
  return own + items.join('、');
}
