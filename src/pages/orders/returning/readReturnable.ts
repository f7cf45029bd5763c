import { PosRight, readTillRight } from '@/components/selling/tillRights';
import { currentPermissions } from '@/core/rights/permission';
import { type ApiResult, fail } from '@/core/server/http';
import { t } from '@/core/texts';
import { readOrderRefundDetail, type ReturnableOrder } from '../api';

/** Goods come back by the till's right to take them, or by the one to approve refunds: nobody else begins. */
export async function readReturnable(id: string): Promise<ApiResult<ReturnableOrder>> {
  const may = currentPermissions().orderReadEnable ? undefined : await readTillRight(PosRight.RETURN);
  if (may?.isFail()) return fail(may.fail());
  if (may?.success().data === false) return fail({ errors: t('no_related_rights') });
  return readOrderRefundDetail({ id });
}
