// What customers say of the seeded orders that they have received.
import type { OrderCommentDetail } from '../../src/pages/selling/evaluations/api';
import type { Order } from './orderTypes';

export interface Evaluation extends OrderCommentDetail {
  location_id?: string;
  feedback_status: 'NOT_APPEND' | 'RESOLVED' | 'UNRESOLVED';
}
const reviews = [
  [5, '菜很新鲜，配送也快，鸡蛋一个都没有碎。'],
  [2, '青菜叶子有点黄，希望下次挑好一点再送。'],
  [4, ''],
  [1, '等了一个多小时，牛奶已经不凉了，打电话也没有人接。'],
  [3, '分量和以前差不多，价格涨了。'],
] as const;
const diningTypes: Readonly<Record<string, readonly [code: string | undefined, name: string]>> = {
  SELF_PICK: ['SELF_PICK', '自提'],
  REAL_DINING_IN: ['DINING_IN', '堂食'],
  SCAN_CODE_PAY: ['DINING_OUT', '外带'],
  LOCAL_DELIVER: [undefined, '外卖'],
};
export const evaluationsOf = (orders: Iterable<Order>): Map<string, Evaluation> =>
  new Map(
    [...orders]
      .filter((one) => one.fulfillment_status === 'RECEIVED')
      .map((order, at): [string, Evaluation] => {
        const id = `e${order.id}`;
        const [score, comment] = reviews[at % reviews.length] ?? reviews[0];
        const [dine_type, dine_type_str] = diningTypes[order.fulfillment_type ?? ''] ?? [undefined, ''];
        const lines = order.detail_list ?? [];
        const later = at % 4 === 1;
        return [
          id,
          {
            id,
            location_id: order.location_id,
            location_name: order.location_name,
            created_at: order.created_at,
            dine_type,
            dine_type_str,
            fulfillment_type: order.fulfillment_type,
            score,
            order_no: order.order_no,
            customer_name: order.shipping_name,
            customer_phone: order.shipping_phone,
            comment,
            comment_image_list: at % 3 ? [] : lines.slice(0, 3).map(({ product_variant_image: one }) => ({ ...one })),
            append_comment: later ? '店长打电话来了，已经补发。' : undefined,
            append_at: later ? order.created_at : undefined,
            feedback_status: later ? (at % 8 === 1 ? 'RESOLVED' : 'UNRESOLVED') : 'NOT_APPEND',
            detail_list: lines.map((line, n) => ({
              variant_id: line.product_variant_id,
              product_title: line.product_title,
              variant_title: n % 2 ? line.product_title : line.product_variant_title,
              product_variant_image: line.product_variant_image,
              score: Math.max(1, score - (n % 2)),
            })),
            reply_is: at % 6 === 5,
            reply_comment: at % 6 === 5 ? '谢谢您的支持，欢迎再来。' : undefined,
            reply_at: at % 6 === 5 ? order.created_at : undefined,
            display_is: true,
          },
        ];
      }),
  );
