// Group buying: a price for customers who join a group.
import type { Amount } from '@/core/numbers';
import { api } from '@/core/server/http';
import { serverPromotionPath } from '@/core/server/paths';
import type { GroupBuyingRecord } from './groupBuying';
import type { groupBuyingBody } from './groupBuyingBody';

const groupBuying = `${serverPromotionPath}/group_buying`;
interface GroupBuyingQuery {
  offset: number;
  limit: number;
  location_id_list?: string;
  activity_type_list?: string;
  status_list?: string;
  date_at_min?: string;
  date_at_max?: string;
}
export type ListedGroupBuying = Pick<GroupBuyingRecord, 'status' | 'title' | 'activity_type'> & {
  id: string;
  created_at: string;
};
export const getGroupBuying = api.get<GroupBuyingQuery, ListedGroupBuying[]>(`${groupBuying}.json`);
export type GroupBuyingBody = ReturnType<typeof groupBuyingBody>;
export const saveGroupBuying = api.post<GroupBuyingBody, unknown>(`${groupBuying}.json`);
export const showGroupBuying = api.get<{ id: string }, GroupBuyingRecord>(`${groupBuying}/{id}.json`);
export const updateGroupBuying = api.put<GroupBuyingBody & { id: string }, unknown>(`${groupBuying}/{id}.json`);
export const endGroupBuying = api.put<{ id: string }, unknown>(`${groupBuying}/{id}/disable.json`);
export const delGroupBuying = api.delete<{ id: string }, unknown>(`${groupBuying}/{id}.json`);
/** A group that customers have opened. */
export interface GroupBuyingResult {
  id: string;
  created_at: string;
  customer_name: string;
  customer_count: Amount;
  order_money: Amount;
  /** SUCCESS, PROCESSING, FAIL. */
  state: string;
}
export const readGroupBuyingData = api.get<{ id: string; offset: number; limit: number }, GroupBuyingResult[]>(
  `${groupBuying}/{id}/detail.json`,
);
