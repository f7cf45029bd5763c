// The staff accounts of a merchant, with their roles.
import { api } from '../server/http';
import { serverCorePath, serverPosPath, serverUserCenterPath } from '../server/paths';
import type { StaffAdditionalPermission } from '../store/staff';
import type { LocationZone } from './locations';

export interface Staff {
  id: string;
  full_name: string;
  phone?: string;
  pin_code?: string;
  pos_role_id?: string;
  /** May use the point of sale. */
  enable_pos?: boolean;
  staff_additional_permission?: StaffAdditionalPermission;
}
export interface Role {
  id: string;
  name: string;
}
interface Scope {
  location_id?: string;
  location_zone_id?: string;
}
export const getAccounts = api.get<Scope & Readonly<Record<string, unknown>>, Staff[]>(
  `${serverUserCenterPath}/staffs.json`,
);
export const addAccounts = api.post<Partial<Staff>, unknown>(`${serverUserCenterPath}/staffs.json`);
export const readAccount = api.get<{ id: string }, Staff>(`${serverUserCenterPath}/staffs/{id}.json`);
export const updateAccount = api.put<Partial<Staff> & { id: string }, unknown>(
  `${serverUserCenterPath}/staffs/{id}.json`,
);
export const deleteAccount = api.delete<{ id: string } & Scope, unknown>(`${serverUserCenterPath}/staffs/{id}.json`);
export const getStaffByAccount = api.get<{ account_id: string }, Staff>(
  `${serverUserCenterPath}/staffs/read_by_account.json`,
);
export const searchWithLocation = api.get<
  Scope & {
    query_name?: string;
    with_tag?: boolean;
    only_request_order_is?: boolean;
    headquarters?: boolean;
    location_active?: boolean;
    current_location_zone_id?: string;
    filter_headquarters?: boolean;
    chain_filter_headquarters?: boolean;
  },
  LocationZone[]
>(`${serverCorePath}/location_zones/search_with_location.json`);
export const getRoleList = api.get<{ limit: number; offset: number }, Role[]>(`${serverUserCenterPath}/roles.json`);
/** Roles at the point of sale are another system. */
export const gePosRole = api.get<{ id: string }, Role>(`${serverPosPath}/staff_roles/{id}.json`);
export const gePosRoleList = api.get<Readonly<Record<string, unknown>>, Role[]>(`${serverPosPath}/staff_roles.json`);
