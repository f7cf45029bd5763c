import { api } from '@/core/server/http';
import { serverCorePath, serverPosPath } from '@/core/server/paths';
import type { PosSystemSetting, Settings } from '@/core/store/system';
import type { EPrintBillType, PrintBillFormat } from './bill/template';

export interface BillPrintSetting extends Settings {
  bill_kind: EPrintBillType;
  print_bill_format?: PrintBillFormat;
  /** How the goods stand: "TEMPLETE_TWO" or the first layout. */
  product_templete?: string;
}
export const readLabelConfig = api.get<{ location_id: string }, Settings | null>(
  `${serverPosPath}/print_settings/label/{location_id}.json`,
);
export const readBillConfig = api.get<{ location_id: string }, BillPrintSetting[] | null>(
  `${serverPosPath}/print_settings/bill.json`,
);
export const getPosParams = api.get<{ location_id?: string }, PosSystemSetting>(`${serverPosPath}/pos_params.json`);
export const readPriceTagListConfig = api.get<
  { custom_is: true; location_id: string; print_setting_type: 'PRICE_TAG_PRINT' },
  Settings[] | null
>(`${serverPosPath}/print_settings.json`);

/** What an order will do to its member's balance and points. */
export interface ConsumeGiftPreRequest {
  card_id?: string;
  consume_product_request_list: readonly { actual_amount: string; amount: string; product_id: string }[];
  customer_id?: string;
  gift_time_type: 'PAY_COMPLETED';
  location_id?: string;
  merchant_id?: string;
  operate_source: 'APP';
  operator?: string;
  ref_business_id: string;
  ref_business_type: 'CUSTOMER_CONSUME';
  order_type: 'OFFLINE_PRODUCT_ORDER';
  promotion_type_list: readonly string[];
  /** Gifts of a later moment are not counted yet. */
  check_gift_time_type_is: boolean;
  order_payment_type_list: readonly string[];
  freight_money: number;
}
export interface ConsumeGift {
  before_changed_balance?: string | number;
  current_changed_balance?: string | number;
  before_changed_point?: string | number;
  current_changed_point?: string | number;
}
export const preConsumeGiftV2 = api.post<ConsumeGiftPreRequest, ConsumeGift | null>(
  `${serverCorePath}/orders/pre_consume_gift/v2.json`,
);
