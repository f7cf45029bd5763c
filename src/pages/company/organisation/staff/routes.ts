import type { PermissionFlag } from '@/core/rights/permission';
import { routesOf } from '@/core/routes';

const screens = () => import('./screens');
const right: PermissionFlag = 'accountReadEnable';
/** Links may call it by either of its names. */
const list = () => screens().then((all) => all.AccountManagement);
export const staffRoutes = routesOf(right, {
  accountManagement: list,
  accountManage: list,
  addAndUpdateAccount: () => screens().then((all) => all.AddAndUpdateAccount),
  locationRole: () => screens().then((all) => all.LocationRole),
  organizationTypeChoose: () => screens().then((all) => all.OrganizationTypeChoose),
  roleLocationSelect: () => screens().then((all) => all.LocationSelect),
  roleList: () => screens().then((all) => all.RoleList),
  accountLocationChoose: () => screens().then((all) => all.LocationChoose),
  accountRegionChoose: () => screens().then((all) => all.RegionChoose),
  posRoleList: () => screens().then((all) => all.PosRoleList),
});
export type StaffRoutes = typeof staffRoutes;

declare module '@/core/routes' {
  interface Routes extends StaffRoutes {}
}
