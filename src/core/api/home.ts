// The home page's figures and each staff member's choice of menu entries.
import type { ScopeType } from '../rights/permission';
import { api } from '../server/http';
import { serverCorePath, serverCrmPath, serverReportPath } from '../server/paths';
import type { Shortcut } from '../store/system';

/** One figure of the home page. */
export interface HomeFigure {
  data_overview_field: string;
  amount_sum?: string | number;
  compare_to_last_cycle_percent?: string | number;
  sales_trend_compare_type?: string;
}
type PassedOn = Readonly<Record<string, unknown>>;
/** @public */
export const getHomeData = api.get<PassedOn, unknown>(`${serverReportPath}/data_overview_report/for_app.json`);
/** @public */
export const getCustomHomeData = api.get<PassedOn, HomeFigure[]>(
  `${serverReportPath}/data_overview_report/list_for_custom_app.json`,
);
/** The days that the home page shows. */
export type HomeDay = 'today' | 'yesterday';
export const getCustomHomeNewData = api.get<
  {
    customer_date: HomeDay;
    staff_id?: string;
    date_min: string;
    date_max: string;
    query_type_date?: string;
    location_id_list?: string;
    location_zone_id?: string;
  },
  HomeFigure[]
>(`${serverReportPath}/data_overview_report/list_for_custom_app_new.json`);
export const checkUseNewPromotionCalRulePath = api.get<void, boolean>(
  `${serverCrmPath}/promotions/check_use_new_promotion_cal_rule.json`,
);

/** @public */
export const getListCategory = api.get<PassedOn, unknown>(`${serverCorePath}/staff_preference/list_category.json`);
export const getStaffPreference = api.get<
  { app: 'APP'; staff_id?: string; location_id?: string; location_zone_id?: string },
  Shortcut[]
>(`${serverCorePath}/staff_preference.json`);
/** Replaces the whole choice: what the list leaves out is gone. */
export const batchStaffPreference = api.post<
  { app: 'APP'; staff_id?: string; scope_type: ScopeType; staff_preference_list: readonly Shortcut[] },
  unknown
>(`${serverCorePath}/staff_preference.json`);
