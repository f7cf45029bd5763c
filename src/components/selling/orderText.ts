// A line of an order in words.
import { type Amount, isPositive, isZero, num, over } from '@/core/numbers';

interface OrderedValue {
  property_value_name?: string;
  property_value_qty?: Amount;
  /** FIXED: it is there once, however many there are of the line. */
  price_rule_type?: string;
}
export interface OrderedLine {
  product_variant_title?: string;
  is_single_variant?: boolean;
  order_detail_total_qty?: Amount;
  property_list?: readonly OrderedValue[];
  order_detail_kit_list?: readonly {
    kit_detail_product_title?: string;
    kit_detail_product_variant_title?: string;
    kit_detail_product_variant_option1?: string;
    kit_detail_qty?: Amount;
    order_kit_detail_property_list?: readonly OrderedValue[];
  }[];
}
/** An order counts for the whole line, people count for each dish. */
const counted = (values: readonly OrderedValue[] = [], of: Amount): string[] =>
  values.map(({ property_value_name = '', property_value_qty, price_rule_type }) => {
    const each = price_rule_type === 'FIXED' ? property_value_qty : isPositive(of) ? over(property_value_qty, of) : 0;
    return num(each).gt(1) ? `${property_value_name}x${num(each).toString()}` : property_value_name;
  });
/** "薯条x1、可乐(大杯/加冰)x2": what each kit of a line consists of. */
export const kitItemsText = ({ order_detail_kit_list: items = [], order_detail_total_qty: count }: OrderedLine) =>
  items
    .map((item) => {
      const option = item.kit_detail_product_variant_option1 && item.kit_detail_product_variant_title;
      const details = [option, ...counted(item.order_kit_detail_property_list, item.kit_detail_qty)].filter(Boolean);
      const each = over(item.kit_detail_qty, isZero(count) ? 1 : count);
      const number = isZero(each) ? '' : `x${each}`; // all of it came back
      return `${item.kit_detail_product_title ?? ''}${details.length ? `(${details.join('/')})` : ''}${number}`;
    })
    .join('、');
/** "大杯/珍珠x2", and of a kit what it consists of. "variant": whether its variant is named. */
export function orderLineText(line: OrderedLine, variant = !line.is_single_variant): string {
  const { product_variant_title, property_list, order_detail_total_qty: count } = line;
  return (
    [variant && product_variant_title, ...counted(property_list, count)].filter(Boolean).join('/') + kitItemsText(line)
  );
}
