// Merges what was changed in a form into a record that a colleague has changed meanwhile, field by field. Which value
// stays, by example; `unanswered` was sent in a save whose answer got lost, so the server may have it:
//
//   opened  unanswered  values  stored  merged
//   A                   A       B       B       only the colleague has changed it
//   A                   B       A       B       only the user has
//   A                   B       C       B       both have: a conflict, on which the user decides
//   A       B           B       B       B       stored is the user's own change, from the lost save
//   A       B           A       B       A       the same, but the user has taken it back since
//   A                   A, C    A, B    A, B, C lists of ids: each added or removed one is a change of its own
import { isAlike, isEqual } from '@/core/equal';
import { isPlainObject, type PlainObject } from './paths';

/** The versions of a record that is being changed. */
export interface Changes<V> {
  opened: V;
  values: V;
  unanswered?: V;
}
/** The same changes in a part of the record, or in another shape of it. */
export const changesIn = <V, P>({ opened, values, unanswered }: Changes<V>, of: (record: V) => P): Changes<P> => ({
  opened: of(opened),
  values: of(values),
  unanswered: unanswered && of(unanswered),
});

/** How changes are merged into a newer version of the record, where it holds lists. */
export interface Merger<V> {
  merge(stored: V, changes: Changes<V>): V;
  hasConflicts(stored: V, changes: Changes<V>): boolean;
  /** Entries that were changed here, but deleted by a colleague: a save adds them again. They are conflicts, too. */
  deleted?(stored: V, changes: Changes<V>): readonly string[];
  /** Changes that give way to what is stored. The user reads them, and has to write them again. */
  lost?(stored: V, changes: Changes<V>): readonly string[];
}

/** The record as the server has it now, with the changes that were made here. */
export const mergeChanges = <V extends object>(stored: V, changes: Changes<V>): V =>
  mergeFields(stored, changes).merged;
/** Whether a colleague has changed a field meanwhile that was changed here, too: only one of both can stay. */
export const hasConflicts = <V extends object>(stored: V, changes: Changes<V>): boolean =>
  mergeFields(stored, changes).isConflict;

/** The same for a single value of the record, such as that of a row. */
export const isConflictIn = <V>(valueOf: (record: V) => unknown, stored: V, changes: Changes<V>): boolean =>
  hasConflicts(
    { value: valueOf(stored) },
    changesIn(changes, (record) => ({ value: valueOf(record) })),
  );

interface Merged<T> {
  merged: T;
  isConflict: boolean;
}
function mergeFields<V extends object>(stored: V, changes: Changes<V>): Merged<V> {
  const fields = changedFields(stored, changes).map((field) => ({ name: field.name, ...mergeField(field) }));
  return {
    merged: { ...stored, ...Object.fromEntries(fields.map(({ name, merged }) => [name, merged])) },
    isConflict: fields.some(({ isConflict }) => isConflict),
  };
}

/** All versions of a field. */
interface Field extends Required<Changes<unknown>> {
  name: string;
  stored: unknown;
}
/** The fields that were changed here, perhaps back again. */
const changedFields = <V extends object>(stored: V, { opened, values, unanswered = opened }: Changes<V>): Field[] =>
  // A field that isn't there any more was emptied.
  Object.keys({ ...opened, ...unanswered, ...values }).flatMap((name) => {
    const valueIn = (record: V) => (record as PlainObject)[name];
    const field = {
      name,
      opened: valueIn(opened),
      values: valueIn(values),
      unanswered: valueIn(unanswered),
      stored: valueIn(stored),
    };
    // A null here, and no such field there: both say that it is empty.
    const isEmptyInBoth = (field.values ?? field.stored ?? undefined) === undefined;
    const isUnchanged = isEqual(field.opened, field.values) && isEqual(field.unanswered, field.values);
    if (isEmptyInBoth || isUnchanged) return [];
    const empty = Array.isArray(field.values) ? [] : undefined; // a service may leave out an empty list
    return { ...field, stored: field.stored ?? empty };
  });

function mergeField({ opened, unanswered, values, stored }: Field): Merged<unknown> {
  if (isPlainObject(values) && isPlainObject(stored)) {
    const fieldsIn = (value: unknown) => (isPlainObject(value) ? value : {});
    return mergeFields(stored, { opened: fieldsIn(opened), values, unanswered: fieldsIn(unanswered) });
  }
  // A field that was never set is stored as empty by any save.
  const isColleagues = ![opened, unanswered, values].some((version) => isAlike(version, stored));
  if (!isColleagues) return { merged: values, isConflict: false };
  if (!isPlainList(values) || !isPlainList(stored)) return { merged: values, isConflict: true };
  const isIn = (list: unknown, one: unknown) => isPlainList(list) && list.includes(one);
  const kept = stored.filter((one) => values.includes(one) || !(isIn(opened, one) || isIn(unanswered, one)));
  const added = values.filter((one) => !stored.includes(one) && !(isIn(opened, one) && isIn(unanswered, one)));
  return { merged: [...kept, ...added], isConflict: false };
}
/** A list of ids or codes, which are ticked one by one. */
const isPlainList = (value: unknown): value is readonly unknown[] =>
  Array.isArray(value) && value.every((one) => typeof one !== 'object');

/** For records with lists: `fieldsOf` turns the lists of a record into fields, `recordOf` turns them back. */
export const mergeAsFields = <V extends object, F extends object>(
  fieldsOf: (record: V) => F,
  recordOf: (merged: F, changes: Changes<V>, stored: V) => V,
): Merger<V> => ({
  merge: (stored, changes) => recordOf(mergeChanges(fieldsOf(stored), changesIn(changes, fieldsOf)), changes, stored),
  hasConflicts: (stored, changes) => hasConflicts(fieldsOf(stored), changesIn(changes, fieldsOf)),
});
/** A list as fields, each entry under its key. The field of a removed entry is undefined. */
export type Keyed<E> = Readonly<Record<string, E | undefined>>;
/** For lists that two people may change at once: their changes to different entries are both kept. */
export const keyBy = <E>(list: readonly E[], keyOf: (entry: E, at: number) => string | number): Keyed<E> =>
  Object.fromEntries(list.map((entry, at) => [`of ${keyOf(entry, at)}`, entry])); // bare numbers would be sorted
export const valuesOf = <E>(entries: Keyed<E>): E[] => Object.values(entries).filter((entry) => entry !== undefined);
