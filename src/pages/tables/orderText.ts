// A dish of an order in words.
import { counted, inWords } from '@/components/selling/lines';
import { isPositive, isZero, over } from '@/core/numbers';
import type { LineProperty, TableLine } from './api';

/** An order counts for the whole line, people count for each dish. */
const ofEach = (properties: readonly LineProperty[] = [], of: TableLine['order_detail_total_qty']): string[] =>
  properties.map(({ property_value_name: name = '', property_value_qty: qty }) =>
    counted({ name, property_value_qty: isPositive(of) ? over(qty, of) : '0' }),
  );
/** "variant": whether its variant is named. */
export function orderLineText(line: TableLine, variant = !line.is_single_variant): string {
  const { product_variant_title, property_list, order_detail_total_qty: count } = line;
  return inWords(
    [variant && product_variant_title, ...ofEach(property_list, count)],
    line.order_detail_kit_list?.map((item) => ({
      title: item.kit_detail_product_title,
      parts: [
        item.kit_detail_product_variant_option1 && item.kit_detail_product_variant_title,
        ...ofEach(item.order_kit_detail_property_list, item.kit_detail_qty),
      ],
      count: over(item.kit_detail_qty, isZero(count) ? 1 : count),
    })),
  );
}
