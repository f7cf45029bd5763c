import { type Amount, isZero, num, times } from '@/core/numbers';
import type { CartLine, KitItem, Portion } from '@/core/types/sale';
import { getUuid } from '@/core/uuid';

const portionBody = ({ property_id, property_value_num, property_value_qty }: Portion, count: Amount) => ({
  property_id,
  property_value_num,
  property_value_qty: Number(times(property_value_qty ?? 1, count, 3)),
});
const kitItemBody = ({ item_qty }: CartLine, item: KitItem) => {
  const kit_detail_qty = times(item.kit_detail_qty, item_qty, 2);
  const money = times(item.addtion_price, kit_detail_qty);
  return {
    cart_kit_detail_property_list: (item.order_kit_detail_property_list ?? []).map((value) =>
      portionBody(value, times(item.kit_detail_qty, item_qty)),
    ),
    kit_detail_product_id: item.kit_detail_product_id,
    kit_detail_product_variant_id: item.kit_detail_product_variant_id,
    kit_detail_qty: Number(kit_detail_qty),
    kit_group_num: item.kit_group_num,
    kit_id: item.kit_id,
    addtion_price: item.addtion_price,
    addtion_original_price: item.addtion_price,
    addtion_money: money,
    addtion_original_money: money,
  };
};
/** A price that was typed; a gift has none. */
const typedPrice = ({ gift_is, price, origin_price }: CartLine) =>
  gift_is || origin_price === undefined || num(price).eq(num(origin_price)) ? undefined : price;
/** The cart as the server takes it: portions and kit items for the whole line, not for one piece. */
export const cartItems = (lines: readonly CartLine[], remark = '', sale_staff_id?: string) =>
  lines.map((line) => {
    const surcharge = isZero(line.addtion_price) ? undefined : Number(times(line.addtion_price, line.item_qty));
    return {
      cart_kit_detail_list: (line.order_detail_kit_list ?? []).map((item) => kitItemBody(line, item)),
      memo: [line.memo, remark].filter(Boolean).join(' '),
      product_id: line.product_id,
      quantity: line.item_qty,
      variant_id: line.product_variant_id,
      product_mode: line.mode,
      product_image_src: line.image_src,
      gift_is: line.gift_is,
      call_status: line.call_status,
      kit_addtion_money: surcharge,
      kit_addtion_original_money: surcharge,
      product_title: line.name_mondify ? line.product_title : undefined,
      sale_staff_id,
      out_ref_cart_id: getUuid(),
      order_detail_real_price: typedPrice(line),
      property_list: line.property_list?.map((value) =>
        portionBody(value, value.price_rule_type === 'FIXED' ? 1 : line.item_qty),
      ),
    };
  });
export type CartItem = ReturnType<typeof cartItems>[number];
