// Requests of customers who want money back for something in the seeded orders.
import { formatDate, MOMENT } from '../../src/core/dates/dates';
import { times } from '../../src/core/numbers';
import type * as api from '../../src/pages/selling/orders/refunds/afterSaleApi';
import type { Order } from './orderTypes';
import { DELIVER_FEE } from './payments';

/** A request with what is decided about each of its lines. */
export interface RefundCase extends api.RefundRequest {
  detail_list: readonly api.RefundRequestLine[];
  location_id?: string;
  phone: string;
  sale_order_no: string;
  order_id: string;
  details: Map<number, api.RefundDetail>;
  fee?: api.FeeRefund;
}
const reasons = [
  ['商品质量问题', '其中一瓶封口松了，打开后有酸味，另一瓶没有打开。'],
  ['商品损坏', ''],
  ['多买、错买', '买多了，还没有拆封'],
] as const;
const FAILED = {
  fail_message: '商户账户余额不足',
  refund_type: 'ONLY_REFUND',
  reason: '商品损坏',
  updater: '林小满',
  updated_at: formatDate(new Date(), MOMENT),
};
export const refundCases = (sold: Iterable<Order>): Map<string, RefundCase> => {
  const orders = [...sold].filter(
    ({ financial_status, source = '', detail_list = [] }) =>
      financial_status === 'PAID' && source.startsWith('ONLINE_STORE') && detail_list.length > 0,
  );
  return new Map(
    orders.slice(0, 24).map((order, at): [string, RefundCase] => {
      const id = `r${at + 1}`;
      const [order_sale_reason, order_memo] = reasons[at % reasons.length] ?? reasons[0];
      const request = {
        order_no: `SH${formatDate(new Date(), 'YYYYMMDD')}${String(31 - at).padStart(6, '0')}`,
        sale_order_no: order.order_no,
        created_at: order.created_at,
        order_sale_refund_type: order.fulfillment_status === 'PENDING' ? 'ONLY_REFUND' : 'RETURN_AND_REFUND',
        order_sale_reason,
        order_memo,
      };
      const lines = (order.detail_list ?? []).slice(0, 1 + (at % 2)).map((line, n): api.RefundRequestLine => ({
        order_after_sale_id: id,
        order_after_sale_detail_num: n + 1,
        fulfillment_status: order.fulfillment_status,
        fulfillment_type: order.fulfillment_type,
        product_title: line.product_title,
        product_variant_title: line.product_variant_title,
        product_variant_image: line.product_variant_image,
        property_list: line.property_list?.map((one) => ({ property_value_qty: 1, ...one })),
        order_detail_real_money: times(line.order_detail_real_price, line.order_detail_total_qty, 2),
      }));
      const details = lines.map((line): [number, api.RefundDetail] => [
        line.order_after_sale_detail_num,
        {
          ...line,
          ...request,
          // One was agreed to, and the payment service had no money for it.
          ...(at === 2 ? { ...FAILED, status: 'REFUND_FAIL' } : { status: 'PENDING' }),
          order_detail_qty: order.detail_list?.[line.order_after_sale_detail_num - 1]?.order_detail_total_qty,
          order_after_sale_image_list:
            at % 3 ? [] : order.detail_list?.slice(0, 3).map((one) => ({ src: one.product_variant_image?.src })),
          customer_name: order.shipping_name,
          customer_phone: order.shipping_phone,
          payment_type_name: order.order_payment_list?.map(({ payment_type }) => payment_type).join('、'),
          location_name: order.location_name,
        },
      ]);
      const deliver_fee = order.fulfillment_type === 'LOCAL_DELIVER' ? DELIVER_FEE : undefined;
      return [
        id,
        {
          order_after_sale_id: id,
          order_no: request.order_no,
          deliver_fee,
          detail_list: lines,
          location_id: order.location_id,
          phone: order.shipping_phone ?? '',
          sale_order_no: order.order_no ?? '',
          order_id: order.id,
          details: new Map(details),
          fee: deliver_fee ? { ...request, deliver_fee, deliver_fee_status: 'PENDING' } : undefined,
        },
      ];
    }),
  );
};
