import { type ApiResult, rowsIn } from '@/core/server/http';

const PAGE_SIZE = 1000;
/** The records of these that a list still has, read again to its end; undefined when that fails. */
export async function readRemaining<R extends { id: string }>(
  ids: readonly string[],
  find: (page: { offset: number; limit: number }) => Promise<ApiResult<R[]>>,
): Promise<R[] | undefined> {
  const remaining: R[] = [];
  for (let offset = 0; ; offset += PAGE_SIZE) {
    const response = await find({ offset, limit: PAGE_SIZE });
    if (response.isFail()) return undefined;
    const rows = rowsIn(response);
    remaining.push(...rows.filter(({ id }) => ids.includes(id)));
    if (rows.length !== PAGE_SIZE || remaining.length >= ids.length) return remaining;
  }
}
