// Provinces, cities and districts, as the platform names them.
import { showErrors, whileLoading } from '@/components/calls';
import { type ColumnOption, pickColumns } from '@/components/sheets';
import { type ApiResult, rowsIn } from '@/core/server/http';
import { perSession } from '@/core/server/session';
import { t } from '@/core/texts';
import { type AreaNode, getAreasList } from './api';

/** Asked once: the list is long, and lines are slow. */
let request: Promise<ApiResult<AreaNode[]>> | undefined;
perSession(() => (request = undefined));
export async function readAreas(): Promise<ApiResult<AreaNode[]>> {
  const ownRequest = (request ??= getAreasList());
  const answer = await ownRequest;
  if (!rowsIn(answer).length && request === ownRequest) request = undefined;
  return answer;
}
const convertAreasList = (areas: readonly AreaNode[] | null | undefined, levels: number): ColumnOption[] =>
  (areas ?? []).map(({ name, areas: inner }) => ({
    label: name,
    value: name,
    children: levels > 1 ? convertAreasList(inner, levels - 1) : undefined,
  }));

/** The chosen names from the province down; none when the user turned back. Undefined: there is no list. */
export async function pickArea(title: string, levels: 2 | 3, value: readonly string[]): Promise<string[] | undefined> {
  const answer = await whileLoading(readAreas());
  const data = convertAreasList(rowsIn(answer), levels);
  if (!data.length) showErrors(answer.isFail() ? answer.fail() : { errors: t('loading_fail') });
  return data.length ? ((await pickColumns({ title, data, cols: levels, value })) ?? []) : undefined;
}
