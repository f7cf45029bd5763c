import type { PermissionFlag } from '@/core/rights/permission';

const screens = () => import('./screens');
export const staffRoutes = {
  accountManagement: () => screens().then((all) => all.AccountManagement),
  addAndUpdateAccount: () => screens().then((all) => all.AddAndUpdateAccount),
  locationRole: () => screens().then((all) => all.LocationRole),
  organizationTypeChoose: () => screens().then((all) => all.OrganizationTypeChoose),
  roleLocationSelect: () => screens().then((all) => all.LocationSelect),
  roleList: () => screens().then((all) => all.RoleList),
  accountLocationChoose: () => screens().then((all) => all.LocationChoose),
  accountRegionChoose: () => screens().then((all) => all.RegionChoose),
  posRoleList: () => screens().then((all) => all.PosRoleList),
} as const;
export type StaffRoutes = typeof staffRoutes;
const right: PermissionFlag = 'accountReadEnable';
export const staffRights = {
  accountManagement: right,
  addAndUpdateAccount: right,
  locationRole: right,
  organizationTypeChoose: right,
  roleLocationSelect: right,
  roleList: right,
  accountLocationChoose: right,
  accountRegionChoose: right,
  posRoleList: right,
} as const;
