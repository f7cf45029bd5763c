import type { Staff } from '../api/staff';
import { field } from './fields';

export interface ReminderSettings {
  reserve_enable: boolean | number;
  online_store_mp_enable: boolean | number;
  new_order_reminder_enable: boolean | number;
  refund_order_reminder_enable: boolean | number;
  delivery_abnormal_reminder_enable: boolean | number;
  reminder_shock_enable: boolean | number;
  rider_receives_order_reminder_enable?: boolean | number;
  new_scan_code_pay_order_enable?: boolean | number;
  shipping_exception_reminder_enable?: boolean | number;
  after_accepted_exception_reminder_enable?: boolean | number;
  lock_screen_notice_enable?: boolean | number;
}
export interface PosSystemSetting {
  point_name?: string;
  customer_balance_discount_enable?: boolean;
  merge_same_product_for_print_bill?: boolean;
  merge_same_product_for_kitchen_print_bill?: boolean;
  print_bill_out_no_print_enable?: boolean;
  required_verification_code_for_pick_up_at_store?: boolean;
  show_client_list?: boolean;
  temporary_product_enable?: boolean;
  take_no_enable?: boolean;
  order_fulfillment_process_contains_ready?: boolean;
  order_fulfillment_pos_default_status?: string;
  order_fulfillment_type_list?: readonly string[];
  order_refund_setting_function_type_list?: readonly string[];
  order_refund_setting_level?: string;
  select_customer_by_code_enable?: boolean;
  select_customer_by_phone_enable?: boolean;
  search_customer_by_phone_last_four_num?: boolean;
  select_customer_by_id_card_no_enable?: boolean;
  /** Of weighed goods. */
  weight_unit?: string;
}
export interface BusinessSetting {
  profile_resource_v2_other_setting?: { query_date_type?: string; location_edit_issue_product?: boolean };
}
/** A shortcut of the home page, as it is saved. */
export interface Shortcut {
  code_key: string;
  position?: number;
}
/** Settings that the server describes and the app only hands on. */
export type Settings = Readonly<Record<string, unknown>>;

const reminders: ReminderSettings = {
  reserve_enable: false,
  online_store_mp_enable: false,
  new_order_reminder_enable: false,
  refund_order_reminder_enable: false,
  delivery_abnormal_reminder_enable: false,
  reminder_shock_enable: false,
};
const posSystem: PosSystemSetting = {
  customer_balance_discount_enable: false,
  merge_same_product_for_print_bill: false,
  merge_same_product_for_kitchen_print_bill: false,
  print_bill_out_no_print_enable: false,
  required_verification_code_for_pick_up_at_store: false,
  show_client_list: true,
  temporary_product_enable: true,
  take_no_enable: true,
  order_fulfillment_process_contains_ready: true,
  order_fulfillment_pos_default_status: 'SHIPPED',
};

const stored = (row: string) => ({ row });
const perSession = { perSession: true } as const;
const storedPerSession = (row: string) => ({ row, ...perSession });
export const [currPath, changeCurrPath] = field('CHNAGE_CURR_PATH', '');
export const [netStatus, changeNetStatus] = field('CHANGE_NET_STATUS', true);
export const [captchaSlider, changeCaptchaSlider] = field('CHANGE_CAPTCHA_SLIDER', '', stored('captchaSlider'));
export const [posParameter, changePosParameter] = field<Settings>(
  'CHANGE_POS_PARAMETER',
  {},
  storedPerSession('posParameter'),
);
export const [dataOverviewShowItems] = field<readonly unknown[]>('CHANGE_DATA_OVERVIEW_SHOW_ITEMS', [], perSession);
/** A toggle: each change tells the home page to read its figures again. */
export const [refreshHome, changeRefrehHome] = field('CHANGE_REFRESH_HOME', false, stored('refreshHome'));
export const [batteryOptimizationAsked, setBatteryOptimizationAsked] = field(
  'SET_BATTERY_OPTIMIZATION_ASKED',
  false,
  stored('batteryOptimizationAsked'),
);
export const [reminderSettings, changeReminderSetting] = field(
  'CHANGE_REMINDER_SETTING',
  reminders,
  storedPerSession('reminderSettings'),
);
export const [labelPrintConfig, setLabelPrintConfig] = field<Settings | null>(
  'SET_LABEL_PRINT_CONFIG',
  null,
  storedPerSession('labelPrintConfig'),
);
export const [priceTagsConfig, setPriceTagConfig] = field<Settings | null>(
  'SET_PRICE_TAG_CONFIG',
  null,
  storedPerSession('priceTagsConfig'),
);
export const [billPrintConfig, setBillPrintConfig] = field<Settings | null>(
  'SET_BILL_PRINT_CONFIG',
  null,
  storedPerSession('billPrintConfig'),
);
export const [webPosSystemSetting, setWebPosSystemSetting] = field(
  'SET_WEB_POS_SYSTEM_SETTING',
  posSystem,
  storedPerSession('webPosSystemSetting'),
);
export const [webBusinessSetting, setWebBusinessSetting] = field<BusinessSetting | null>(
  'SET_WEB_BUSINESS_SETTING',
  null,
  storedPerSession('webBusinessSetting'),
);
/** The signed-in person's staff record, read at start. */
export const [staffInfo, setStaffInfo] = field<Staff | null>('SET_STAFF_INFO', null, storedPerSession('staffInfo'));
export const [systemUpdateRange, changeSystemUpdateRange] = field<readonly unknown[]>(
  'SYSTEM_UPDATE_FLAG',
  [],
  stored('systemUpdateRange'),
);
export const [currentDateType, changeCurrentDateType] = field('CHANGE_CURRENT_DATE_TYPE', 'today');
/** The home page's shortcuts, those of last time until they have been read; null: never read. */
export const [commonApplicationsArr, changeCommonApplications] = field<readonly Shortcut[] | null>(
  'CHANGE_COMMON_APPLICATIONS',
  null,
  storedPerSession('commonApplicationsArr'),
);
export const [commonFormsArr, changeCommonForms] = field<readonly Shortcut[] | null>(
  'CHANGE_COMMON_FORMS',
  null,
  storedPerSession('commonFormsArr'),
);

export const system = {
  currPath,
  netStatus,
  captchaSlider,
  posParameter,
  dataOverviewShowItems,
  refreshHome,
  batteryOptimizationAsked,
  reminderSettings,
  labelPrintConfig,
  priceTagsConfig,
  billPrintConfig,
  webPosSystemSetting,
  webBusinessSetting,
  staffInfo,
  systemUpdateRange,
  currentDateType,
  commonApplicationsArr,
  commonFormsArr,
};
