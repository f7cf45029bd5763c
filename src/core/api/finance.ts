import { api, type ApiResult, mapRows } from '../server/http';
import { serverFinancePath } from '../server/paths';

/** An account of money within the merchant. */
export interface FinanceSubject {
  id: string;
  name?: string;
  subject_name?: string;
}
interface Query {
  location_id_list?: string | readonly string[];
  current_location_zone_id?: string;
  keyword?: string;
  sort_order?: string;
  with_addition?: boolean;
}
export const getFinanceSubjects = api.get<Query & { offset: number; limit: number }, FinanceSubject[]>(
  `${serverFinancePath}/finance_subjects.json`,
);
/** The oldest account that fits; an empty record when there is none. */
export async function getEarliestFinance(query: Query = {}): Promise<ApiResult<Partial<FinanceSubject>>> {
  const response = await getFinanceSubjects({ limit: 20, offset: 0, sort_order: 'CREATED_AT_ASC', ...query });
  return mapRows(response, ([account = {}]) => account);
}
