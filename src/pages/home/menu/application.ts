import { getScopeType, usePermission, useVeskoAuth } from '@/core/rights/permission';
import { useAppInfo } from '@/core/store';
import { useChainLocationType } from '@/core/rights/user';
import { type Menu, menuOf } from './menu';

/** What the signed-in person may open, by branch, rights and merchant. */
export function useApplication(): Menu {
  const rights = usePermission();
  const vesko = useVeskoAuth();
  const place = useChainLocationType();
  const { user, staffInfo } = useAppInfo(({ user: known, system }) => ({ user: known, staffInfo: system.staffInfo }));
  return menuOf({
    rights,
    vesko,
    place,
    scope: getScopeType(),
    chain: user.merchant_chain_enable,
    region: Boolean(user.branch?.parent_id),
    enablePos: staffInfo?.enable_pos === true,
  });
}
