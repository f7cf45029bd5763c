import { api } from '@/core/server/http';
import { serverCorePath } from '@/core/server/paths';

interface Picture {
  src?: string;
}
/** What a customer says of an order, or of one product in it. */
export interface OrderComment {
  id: string;
  created_at?: string;
  dine_type?: string;
  dine_type_str?: string;
  fulfillment_type?: string;
  location_name?: string;
  /** 1 to 5. */
  score?: number;
  order_no?: string;
  variant_id?: string;
  product_title?: string;
  variant_title?: string;
}
export interface OrderCommentDetail extends OrderComment {
  customer_name?: string;
  customer_phone?: string;
  comment?: string;
  comment_image_list?: readonly Picture[];
  /** What the customer said later. */
  append_comment?: string;
  append_at?: string;
  product_variant_image?: Picture;
  /** Of an order: what was said of its products. */
  detail_list?: readonly {
    variant_id?: string;
    product_title?: string;
    variant_title?: string;
    product_variant_image?: Picture;
    score?: number;
  }[];
  reply_is?: boolean;
  reply_comment?: string;
  reply_at?: string;
  /** Customers can see it. */
  display_is?: boolean;
}
export interface OrderCommentQuery {
  offset: number;
  limit: number;
  location_id_list?: string;
  location_zone_id?: string;
  comment_at_min?: string;
  comment_at_max?: string;
  positive?: boolean;
  reply_is?: boolean;
  feedback_status?: string;
  dining_type_list?: readonly string[];
  phone?: string;
  order_no?: string;
}
const path = `${serverCorePath}/order_comments`;
export const getEvaluateOrderLevel = api.get<OrderCommentQuery, OrderComment[]>(`${path}/order_level.json`);
export const getEvaluateProductLevel = api.get<OrderCommentQuery, OrderComment[]>(`${path}/product_level.json`);
export const getEvaluateDetail = api.get<{ id: string }, OrderCommentDetail>(`${path}/{id}.json`);
export const getEvaluateProductDetail = api.get<{ id: string; variantId: string }, OrderCommentDetail>(
  `${path}/{id}/{variantId}.json`,
);
/** Writes the reply that customers read. */
export const getEvaluateReply = api.put<{ id: string; reply_comment: string }, boolean>(`${path}/reply.json`);
/** Deletes the reply. */
export const getEvaluateCancelReply = api.put<{ id: string }, boolean>(`${path}/cancel_reply.json`);
/** Shows the comment to customers, or hides it. */
export const getEvaluateDisplay = api.put<{ display_is: boolean; id: string }, boolean>(`${path}/display.json`);
