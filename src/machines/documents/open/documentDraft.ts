// The draft of a document: the changes that the phone keeps until the server has them. Its file is a copy of the document
// with a few more fields, under the names that phones have stored. An example: the document was opened with 1 A, 1 B and
// 1 C, and the user has counted 2 B.
//
//   { id: '5', details: [1 A, 2 B, 1 C], before: { id: '5', details: [0, 1 B, 2] } }
//
// `before` is the document as it was opened. Its lines A and C are unchanged, so it only says where they are in the
// draft: at 0 and at 2.
import type { drafts } from '@/core/drafts';
import { isEqual } from '@/core/equal';
import type { Doc, KindRecord, Line } from '../description';
import type { LostOperation } from './createOpenDocument';
import { lineOf } from './documentLines';
import { withTodaysDates } from './todaysDates';

export interface DocumentDraft<D> {
  values: D; // with today's dates if it is new
  opened?: D; // as it was before its changes
  lostOperation?: LostOperation<D>;
  writers?: Record<number, number>; // the browser's tabs that have written in it, and when each did last
}
/** `lines`: the description of the document's lines, of which only the name of their field is needed. */
type Lines = { field: string };
type DraftFile<D extends Doc> = D & {
  writers?: DocumentDraft<D>['writers'];
  before?: D; // of a stored document: as it was opened, packed
  begunAt?: number; // of a new document: when it got its dates
  doubt?: {
    operation: string;
    of?: boolean; // whether the draft is still the document that was sent
    sent: D;
    at: number;
    by?: number;
    id?: string;
  };
};

export function toDraftFile<D extends Doc>(
  lines: Lines | undefined,
  { values, opened, lostOperation, writers }: DocumentDraft<D> & { opened: D },
  begunAt: number,
): DraftFile<D> {
  const origin = values.id ? { before: lines && packLines(lines, opened, values) } : { begunAt };
  const doubt = lostOperation && {
    operation: lostOperation.operation,
    of: isEqual(lostOperation.values, values),
    sent: lostOperation.sent,
    at: lostOperation.sentAt,
    by: lostOperation.sentByRun,
    id: lostOperation.storedId,
  };
  return { ...values, ...origin, doubt, writers };
}
/** Undefined: there is no draft, or another version of the app has written it in another way. */
export async function readDraft<D extends Doc, L extends Line>(
  kind: Pick<KindRecord<D, L>, 'lines' | 'create' | 'eventDate'>,
  store: Pick<typeof drafts, 'read'>,
  file: string,
): Promise<DocumentDraft<D> | undefined> {
  const { doubt: lostCall, before, begunAt, writers, ...doc } = (await store.read<DraftFile<Doc>>(file)) ?? {};
  const values = begunAt ? withTodaysDates(kind, doc as D, begunAt) : (doc as D);
  if (!Array.isArray(values[kind.lines.field])) return undefined;
  return {
    values,
    opened: before && unpackLines(kind.lines, before as D, values),
    writers,
    lostOperation: lostCall && {
      operation: lostCall.operation,
      values: lostCall.of ? values : undefined,
      sent: lostCall.sent as D,
      sentAt: lostCall.at,
      sentByRun: lostCall.by,
      storedId: lostCall.id,
    },
  };
}

/** Unchanged lines are the same objects in `opened` and in the draft: `shareLines` sees to that. */
function packLines<D extends Doc>({ field }: Lines, opened: D, draft: D): D {
  const linesIn = (doc: D) => doc[field as keyof D] as object[];
  const positions = new Map(linesIn(draft).map((line, at) => [line, at]));
  return { ...opened, [field]: linesIn(opened).map((line) => positions.get(line) ?? line) };
}
function unpackLines<D extends Doc>({ field }: Lines, packed: D, draft: D): D {
  const linesIn = (doc: D) => doc[field as keyof D] as (object | number)[];
  return {
    ...packed,
    [field]: linesIn(packed).map((line) => (typeof line === 'number' ? linesIn(draft)[line] : line)),
  };
}
/** The opened document with the draft's own objects for unchanged lines, by which `packLines` recognises them. */
export function shareLines<D extends Doc>({ field }: Lines, opened: D, draft: D): D {
  const linesIn = (doc: D) => (doc[field as keyof D] ?? []) as Line[];
  const draftLines = linesIn(draft);
  const toShared = (line: Line) => {
    const draftLine = lineOf(draftLines, line.product_variant_id);
    return draftLine && isEqual(draftLine, line) ? draftLine : line;
  };
  return { ...opened, [field]: linesIn(opened).map(toShared) };
}
