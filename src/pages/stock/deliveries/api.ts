import { api } from '@/core/server/http';
import { serverPluginPath } from '@/core/server/paths';

export interface DeliveryQuery {
  branch_num: string;
  /** Days, both included. */
  date_from: string;
  date_to: string;
}
/** What was delivered on a day, or of a category. */
export interface DistributionGroupRow {
  group_name: string;
  distribution_money?: string;
  transfer_out_money?: string;
  transfer_in_money?: string;
  request_money?: string;
  transfer_out_qty?: string;
  transfer_in_qty?: string;
  request_qty?: string;
  /** 0.25: a quarter of what was ordered. */
  transfer_out_rate?: string;
}
export interface Distribution {
  date_group_detail_list?: readonly DistributionGroupRow[];
  item_group_detail_list?: readonly DistributionGroupRow[];
}
export const getChainDistributionAnalysis = api.get<DeliveryQuery, Distribution>(
  `${serverPluginPath}/vesko/chain_statistics/distribution_analysis.json`,
);
