import { useEffect, useEffectEvent, useState } from 'react';
import { useCall } from '@/components/calls';
import { getCenterByBranch, getIxoBranchByLocationId, type VeskoBranch } from '@/core/api/vesko';
import { choose } from '@/core/navigation';
import { getScopeType } from '@/core/rights/permission';
import { useUser } from '@/core/rights/user';
import { type ApiResult, success } from '@/core/server/http';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { ListItem, Modal } from '@/vesko';
import { BeginPage } from '../BeginPage';
import { requisitions } from './requisition';

type Branch = Pick<VeskoBranch, 'branch_num' | 'branch_name'>;
interface Places {
  own?: Branch;
  centre?: Branch;
}
/** Who supplies a branch; a centre doesn't order from itself. */
async function suppliedBy(own: Branch): Promise<ApiResult<Places>> {
  const found = await getCenterByBranch({ branch_num: own.branch_num });
  if (found.isFail()) return found as ApiResult<never>;
  const centre = found.success().data;
  return success({ data: { own, centre: centre && centre.branch_num !== own.branch_num ? centre : undefined } });
}
async function placesOf(location_id: string): Promise<ApiResult<Places>> {
  const found = await getIxoBranchByLocationId({ location_id });
  if (found.isFail()) return found as ApiResult<never>;
  const own = found.success().data;
  return own?.branch_num ? suppliedBy(own) : success({ data: {} });
}

/** A store orders for itself; who looks after several chooses one of them. */
export function Start() {
  const { locationId, rights } = useUser();
  const draft = useAppInfo(({ vesko }) => vesko.branchReplenishment);
  const [{ own, centre }, setPlaces] = useState<Places>({});
  const [run] = useCall();
  const chooses = getScopeType() !== 'BRANCH';
  const ask = (read: () => Promise<ApiResult<Places>>) =>
    run(read, {
      title: '请求门店对应的配送中心异常',
      loading: t('loading_data'),
      done({ data }) {
        setPlaces(data);
        if (!data.own && !chooses) Modal.error(t('store_without_branch'));
        if (data.own && !data.centre) Modal.error(t('store_without_its_centre'));
      },
    });
  const begin = useEffectEvent(() => !chooses && ask(() => placesOf(locationId)));
  useEffect(() => void begin(), []);
  const chooseStore = async () => {
    const selected = own && { id: own.branch_num, name: own.branch_name };
    const branch = await choose('common/selectSingleLocation', { selected, isRdc: false });
    if (branch) await ask(() => suppliedBy(branch));
  };
  return (
    <BeginPage
      of={requisitions}
      title="new_bridge_requisition"
      may={rights.requestOrderEditEnable}
      draft={draft}
      about={
        own &&
        centre && {
          in_branch_num: own.branch_num,
          in_branch_name: own.branch_name,
          out_branch_num: centre.branch_num,
          out_branch_name: centre.branch_name,
        }
      }
    >
      <ListItem
        title={t('ordering_branch')}
        extra={own?.branch_name ?? (chooses ? t('please_select') : '-')}
        arrow={chooses}
        onPress={chooses ? () => void chooseStore() : undefined}
      />
      <ListItem title={t('supplying_branch')} extra={centre?.branch_name ?? '-'} />
    </BeginPage>
  );
}
