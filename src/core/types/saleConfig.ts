// What a store has set for its tills, as the services name it. Types only.
import type { Amount } from '../numbers';
import type { PosSystemSetting } from '../store/system';
import type { CustomerCardTmpl } from './customer';
import type { PropertyGroup } from './sale';

/** A way to pay. */
export interface PaymentMethodRecord {
  id: string;
  name: string;
  inactive?: boolean | string;
  /** CASHIER: at the till; DEPOSIT: for stored value. */
  pay_item_list?: readonly string[];
  merchant_id?: string;
  cashier_sort?: number;
  deposit_sort?: number;
}
/** A remark that staff choose instead of typing it. */
export interface PosMemo {
  id?: string;
  memo_name: string;
  memo_type: string;
  active_is: boolean;
}
export interface GeneralConfig {
  take_no?: {
    take_no_enable?: boolean;
    source_fulfillment_list?: readonly { key: string; prefix?: string }[];
  };
}
export interface PosStaff {
  id: string;
  full_name?: string;
  staff_account?: {
    staff_role?: {
      staff_role_permission_list?: readonly { staff_permission?: { code?: string }; access?: string }[];
    };
  };
}
/** An amount that can be put on a card, with what comes as a gift. */
export interface GiftDepositActivity {
  fix_money: Amount;
  fix_money_id?: string;
  gift_deposit_id?: string;
  /** "0" or empty: no gift belongs to it. */
  gift_deposit_step_key?: string;
  /** SINGLE_EVER_OVER: for every full amount. */
  activity_type?: string;
  gift_money?: Amount;
  gift_point?: Amount;
  gift_growth_value?: Amount;
  gift_level_name?: string;
  gift_deposit_discount_ticket_by_money_list?: readonly GiftTicket[];
}
export interface GiftTicket {
  discount_id: string;
  discount_title?: string;
  gift_num?: Amount;
  discount_type?: string;
  discount_start_time?: string;
  discount_end_time?: string;
  /** -1: for ever. */
  expire_day?: number;
  use_by_day_after_get?: number | string;
}
export interface DepositConfig {
  /** The store keeps amounts of its own. */
  location_fix_money_active_is?: boolean;
  asset_deposit_mgr_fix_money_list?: readonly GiftDepositActivity[];
}
/** Of the counter. */
export interface SaleConfig {
  pos_staff_id: string;
  pos_staff_name?: string;
  generalConfig: GeneralConfig;
  clubCardTmpls: readonly CustomerCardTmpl[];
  paymentList: readonly PaymentMethodRecord[];
  presetMemo: readonly PosMemo[];
  depositConfig: DepositConfig;
  clubCardDepositConfig: unknown;
  webPosSetting: PosSystemSetting;
}
/** A property that belongs to no single product; "common_is": its values are remarks that all goods can have. */
export interface CommonAttr extends PropertyGroup {
  common_is?: boolean;
}
/** Of tables and reservations. */
export interface TableConfig {
  pos_staff_id: string;
  presetMemo: readonly CommonAttr[];
  giftMemo: readonly PosMemo[];
  returnMemo: readonly PosMemo[];
  singleItemMemo: readonly PosMemo[];
  wholeOrderMemo: readonly PosMemo[];
  cancelOrderMemo: readonly PosMemo[];
  takeOutRefuseMemo: readonly PosMemo[];
  generalConfig: GeneralConfig;
  posStaffs: readonly PosStaff[];
  posParams: PosSystemSetting;
  curStaff?: PosStaff;
}
