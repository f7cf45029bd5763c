import { soon } from '@/components/soon';
import { t } from '@/core/texts';
import { Poster } from '../activities/Poster';
import type { GroupBuyingRecord } from './groupBuying';
import { cheapest } from './save';

export { AddGroupBuying } from './form';
export { GroupBuying } from './list';
export const GroupBuyingData = soon<{ id: string }>();
export function ShareGroupInfo({
  dataInfoSource: one,
  groupBuyid,
}: {
  dataInfoSource: GroupBuyingRecord;
  groupBuyid: string;
}) {
  const inSteps = one.activity_type === 'CUSTOMER_STEP';
  const [goods] = one.group_buying_variant_list;
  return (
    <Poster
      name={one.title}
      picture={one.activity_img_url}
      price={inSteps ? cheapest(one) : goods?.price}
      lowest={inSteps}
      original={goods?.original_price}
      rule={inSteps ? t('step_group') : t('group_of', { count: String(one.group_success_customer_count) })}
      code={{ page: 'pages/groupBuying/groupBuyingDetail/index', scene: `ptId=${groupBuyid}` }}
      crash="查询拼团分享数据异常"
    />
  );
}
