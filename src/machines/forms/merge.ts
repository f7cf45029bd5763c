// Merges what was changed in a form into a record that a colleague has changed meanwhile, field by field. Which value
// stays, by example; `unanswered` was sent in a save whose answer got lost, so the server may have it:
//
//   opened  unanswered  values  stored  merged
//   A                   A       B       B        only the colleague has changed it
//   A                   B       A       B        only the user has
//   A                   B       C       B        both have: a conflict, on which the user decides
//   A       B           B       B       B        stored is the user's own change, from the lost save
//   A       B           A       B       A        the same, but the user has taken it back since
//
// In a list of ids, each added or removed one is a change of its own, so there are no conflicts:
//
//   opened  unanswered  values  stored   merged
//   A                   A, B    A, C     A, C, B   the user has added B, the colleague C
//   A       A, B        A       A, B, C  A, C      the lost save has stored B, which the user has removed again since
//   A, B    A           A, B    A, C     A, C, B   the lost save has removed B, which the user has added again since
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
    const isMissingInBoth = isMissing(field.values) && isMissing(field.stored);
    const isUnchanged = isEqual(field.opened, field.values) && isEqual(field.unanswered, field.values);
    if (isMissingInBoth || isUnchanged) return [];
    const empty = Array.isArray(field.values) ? [] : undefined; // a service may leave out an empty list
    return { ...field, stored: field.stored ?? empty };
  });

/** An empty field may be null, or left out. */
const isMissing = (value: unknown): boolean => value === undefined || value === null;

function mergeField({ opened, unanswered, values, stored }: Field): Merged<unknown> {
  if (isPlainObject(values) && isPlainObject(stored)) {
    const fieldsIn = (value: unknown) => (isPlainObject(value) ? value : {});
    return mergeFields(stored, { opened: fieldsIn(opened), values, unanswered: fieldsIn(unanswered) });
  }
  // `isAlike`, since a save may store a field that was never set as an empty one.
  const isChangedByColleague = ![opened, unanswered, values].some((version) => isAlike(version, stored));
  if (!isChangedByColleague) return { merged: values, isConflict: false };
  if (!isPlainList(values) || !isPlainList(stored)) return { merged: values, isConflict: true };
  const isIn = (list: unknown, id: unknown) => isPlainList(list) && list.includes(id);
  // The lost save may have added an id, or removed one: see the last two rows of the table above.
  const isRemovedHere = (id: unknown) => !values.includes(id) && (isIn(opened, id) || isIn(unanswered, id));
  const isRemovedByColleague = (id: unknown) => !stored.includes(id) && isIn(opened, id) && isIn(unanswered, id);
  const kept = stored.filter((id) => !isRemovedHere(id));
  const added = values.filter((id) => !stored.includes(id) && !isRemovedByColleague(id));
  return { merged: [...kept, ...added], isConflict: false };
}
/** A list of ids or codes, which are ticked one by one. */
const isPlainList = (value: unknown): value is readonly unknown[] =>
  Array.isArray(value) && value.every((one) => typeof one !== 'object');

/**
 * For records with lists: `fieldsOf` turns the lists of a record into fields, `merger` merges these, and `recordOf` turns
 * them back.
 */
export const mergeAsFields = <V extends object, F extends object>(
  fieldsOf: (record: V) => F,
  recordOf: (merged: F, changes: Changes<V>, stored: V) => V,
  merger: Merger<F> = { merge: mergeChanges, hasConflicts },
): Merger<V> => ({
  merge: (stored, changes) => recordOf(merger.merge(fieldsOf(stored), changesIn(changes, fieldsOf)), changes, stored),
  hasConflicts: (stored, changes) => merger.hasConflicts(fieldsOf(stored), changesIn(changes, fieldsOf)),
});
/** A list as fields, each entry under its key. The field of a removed entry is undefined. */
export type Keyed<E> = Readonly<Record<string, E | undefined>>;
/** For lists that two people may change at once: their changes to different entries are both kept. */
export const keyBy = <E>(list: readonly E[], keyOf: (entry: E, at: number) => string | number): Keyed<E> =>
  Object.fromEntries(list.map((entry, at) => [`of ${keyOf(entry, at)}`, entry])); // bare numbers would be sorted
export const valuesOf = <E>(entries: Keyed<E>): E[] => Object.values(entries).filter((entry) => entry !== undefined);

/** A record that is added to a list and taken out again, such as a picture or a store. */
interface Chosen {
  id?: string; // a picture that was only picked so far has an address instead
  uri?: string;
}
type ChosenLists<V> = { [K in keyof V]-?: NonNullable<V[K]> extends readonly Chosen[] ? K : never }[keyof V];
/** For lists of such records: what each of two people has added or taken out counts, as in a list of ids. */
export function mergeChosen<V extends object>(lists: readonly ChosenLists<V>[]): Merger<V> {
  const keyOf = ({ id, uri }: Chosen) => id || uri;
  const recordsIn = (record: V, name: keyof V) => (record[name] ?? []) as readonly Chosen[];
  /** Replaces the lists that the record has. */
  const replaceLists = (record: V, listOf: (name: keyof V) => readonly unknown[]): V => ({
    ...record,
    ...Object.fromEntries(lists.map((name) => [name, record[name] && listOf(name)])),
  });
  return mergeAsFields(
    (record) => replaceLists(record, (name) => recordsIn(record, name).map(keyOf)),
    (merged, { values }, stored) =>
      replaceLists(merged, (name) => {
        const records = [...recordsIn(stored, name), ...recordsIn(values, name)];
        const ids = merged[name] as readonly unknown[];
        return ids.flatMap((id) => records.find((record) => keyOf(record) === id) ?? []);
      }),
  );
}
