import { api } from '@/core/server/http';
import { serverPosPath } from '@/core/server/paths';
import type { PosSystemSetting, Settings } from '@/core/store/system';

export interface BillPrintSetting extends Settings {
  bill_kind: 'SELF_PICK_BILL' | 'LOCAL_DELIVER_BILL';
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
