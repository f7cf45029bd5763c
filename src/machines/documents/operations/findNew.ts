import { parseDate } from '@/core/dates/values';
import { rowsIn } from '@/core/server/http';
import type { User } from '@/core/rights/user';
import { perSession } from '@/core/server/session';
import type { About, Answer, Doc, Edited, Line, Listed, Recorded } from '../kind';
import { saysTheSame } from '../lines/same';
import { anything } from '../ready/lists';

const NEWEST = 20;
/** A call is answered within so many milliseconds, or nobody waits for it any more. */
const UNTIL = 120_000;
/** Documents of which an answer has told: no lost answer was about them. Each kind has ids of its own. */
const known = new Set<string>();
perSession(() => known.clear());
const nameOf = ({ name }: Pick<About, 'name'>, id = ''): string => `${name} ${id}`;
export function hearOf<D extends Doc>(kind: Pick<About, 'name'>, { id }: Answer<D>): void {
  if (id) known.add(nameOf(kind, id));
}

/**
 * A new document whose answer was lost: the list has one that was written then, and says the same. False: there is none
 * so far; undefined: nobody can tell. `at`: when it was sent, by the phone's clock.
 */
export async function findNew<D extends Doc, L extends Line>(
  kind: Pick<About, 'name'> &
    Pick<Recorded<D, L>, 'lines' | 'read'> &
    Partial<Pick<Edited<D>, 'page' | 'form'>> &
    Listed<D>,
  { sent, at }: { sent: D; at: number },
  user: User,
): Promise<D | false | undefined> {
  const { find, query, start } = kind.list;
  const found = await find(query({ ...start, ...anything, offset: 0, limit: NEWEST }, user));
  if (!found.isSuccess()) return undefined;
  const waited = Date.now() - at + 1000; // the service tells whole seconds
  // How old they are is told by the service's clock alone: the phone's may be wrong.
  const now = Number(parseDate(found.success().date_time));
  const rows = rowsIn(found).map((row) => ({ row, age: now - Number(parseDate(row.created_at)) }));
  const last = rows.at(-1)?.age ?? 0;
  const isWhole = rows.length < NEWEST || (last > waited && last >= Number(rows[0]?.age)); // the newest come first
  if (!isWhole || rows.some(({ age }) => Number.isNaN(age))) return undefined;
  const ofThen = rows.filter(
    ({ row, age }) => age <= waited && age > waited - UNTIL && !known.has(nameOf(kind, row.id)),
  );
  for (const { row } of ofThen) {
    const read = await kind.read(row.id ?? '');
    if (read.isSuccess() && saysTheSame(kind, read.success().data, sent)) return read.success().data;
  }
  return ofThen.length ? undefined : false; // a colleague's, or the own one in other words
}
