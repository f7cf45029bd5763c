// The draft of a form, as its file holds it, and how it comes back: with the fields that the record has today, and merged
// with what colleagues have stored since.
import { askWhichVersion } from '@/components/dialogs';
import { draftFileName, drafts } from '@/core/drafts';
import { isEqual } from '@/core/equal';
import { Toast } from '@/core/overlay';
import { currentUser } from '@/core/rights/user';
import { joinNames, t } from '@/core/texts';
import type { FormKind } from './description';
import { changedRows } from './layout';
import { type Merger, hasConflicts, mergeChanges } from './merge';
import { isPlainObject, type PlainObject } from './paths';
import { textOf } from './rows';
import { saveStatus } from './saveStatus';

/** What a draft file holds. Phones have stored these names. */
export interface FormDraft<V> {
  opened: V;
  values: V;
  step?: number; // that was open, if the form has several
  /** A new record that was sent, but whose answer wasn't seen: the app was closed, or another tab has sent it. */
  sent?: { mark: string; created: V };
  /** As in `Changes`: without it, what was saved here would look like a colleague's change after a restart. */
  unanswered?: V;
  /** Fields that held nothing when the record was opened: files leave them out, but they aren't new. */
  empty?: readonly string[];
}
/** How a form keeps its drafts. */
export type DraftKind<V extends object> = NonNullable<FormKind<V>['draft']>;
/** The name of the draft's file; undefined: it has none. */
export function fileOf<V extends object>({ key, id, keySuffix }: DraftKind<V>, values: V): string | undefined {
  const suffix = keySuffix ? keySuffix(values) : '';
  return suffix === undefined ? undefined : draftFileName(key + suffix, id(values));
}
/** The draft with other names for some fields of its records. */
export function renameFields<V extends object>(
  draft: FormDraft<V>,
  names: Readonly<Record<string, string>>,
): FormDraft<V> {
  const nameOf = (field: string) => names[field] ?? field;
  const rename = (record: V) =>
    Object.fromEntries(Object.entries(record).map(([field, value]) => [nameOf(field), value])) as V;
  return {
    ...draft,
    opened: rename(draft.opened),
    values: rename(draft.values),
    sent: draft.sent && { ...draft.sent, created: rename(draft.sent.created) },
    unanswered: draft.unanswered && rename(draft.unanswered),
    empty: draft.empty?.map(nameOf),
  };
}

/** The unsaved changes of this record. 'undecided': the user hasn't chosen between them and a colleague's. */
export async function readDraft<V extends object>(
  draftKind: DraftKind<V>,
  opened: V,
  cards: FormKind<V>['cards'] = [],
): Promise<FormDraft<V> | 'undecided' | undefined> {
  const { id, merger, reloadedFields, storedNames = {} } = draftKind;
  const file = fileOf(draftKind, opened);
  const storedDraft = file && (await drafts.read<FormDraft<V>>(file));
  if (!storedDraft || !storedDraft.values || !storedDraft.opened) return undefined;
  const currentNames = Object.fromEntries(Object.entries(storedNames).map(([name, stored]) => [stored, name]));
  const restored = withCurrentFields(renameFields(storedDraft, currentNames), opened, reloadedFields);
  const isStoredChanged = Boolean(id(opened)) && !isEqual(restored.opened, opened);
  const draft = isStoredChanged ? await mergeDraft(opened, restored, merger) : restored;
  if (draft === 'undecided') return draft;
  if (draft && !isEqual(draft.opened, draft.values)) Toast.info(describeDraft({ cards }, draft, !id(opened)), 3);
  else drafts.drop(file);
  return draft;
}
/** Names the changed rows, which may lie below the fold: the next save sends them, too. In a new record all are new. */
function describeDraft<V extends object>(
  kind: Pick<FormKind<V>, 'cards'>,
  draft: FormDraft<V>,
  isNew: boolean,
): string {
  const rows = isNew ? [] : changedRows(kind, draft, currentUser());
  const labels = [...new Set(rows.map((row) => textOf(row.label, draft.values)))];
  if (!labels.length) return t('draft_is_back');
  // Three fit into a message that only stays for a moment.
  return t('colon', { label: t('draft_is_back') }) + joinNames(labels.slice(0, 3)) + (labels.length > 3 ? '…' : '');
}

/**
 * Merges a draft into the version that is stored now. Undefined: the draft was stored while the app closed, or the user
 * prefers the colleague's version. 'undecided': he hasn't chosen.
 */
async function mergeDraft<V extends object>(
  stored: V,
  draft: FormDraft<V>,
  merger?: Merger<V>,
): Promise<FormDraft<V> | 'undecided' | undefined> {
  const { merge, hasConflicts: conflicts } = merger ?? { merge: mergeChanges, hasConflicts };
  if (saveStatus(stored, draft, merge).is === 'done') return undefined;
  const merged = { opened: stored, values: merge(stored, draft), step: draft.step };
  if (!conflicts(stored, draft)) return merged;
  const choice = await askWhichVersion(t('record_changed_while_writing'));
  if (!choice) return 'undecided';
  if (choice === 'theirs') return undefined;
  // Without a merger, lists weren't merged here. The draft keeps its old `opened`: so the save still sees what the colleague
  // has changed in them, and can merge it.
  if (!merger) return draft;
  return merged;
}
/**
 * An earlier release may have written the draft, and the page can't be drawn without the fields that are new since:
 *
 *   a field of the record is in    so it                       and `record`
 *   none of the draft's versions   is newer than the draft     gets it from `latest`
 *   some of them                   was emptied in the others   stays as it is
 */
function withNewFields<V extends object>(record: V, versions: readonly unknown[], latest: object): V {
  const objects = versions.filter(isPlainObject);
  const added = Object.entries(latest).flatMap(([name, value]) => {
    const isNew = !objects.some((version) => name in version);
    if (isNew) return [[name, value] as const];
    const part = (record as PlainObject)[name];
    if (!isPlainObject(part) || !isPlainObject(value)) return [];
    const partVersions = objects.map((version) => version[name]);
    return [[name, withNewFields(part, partVersions, value)] as const];
  });
  return { ...record, ...Object.fromEntries(added) };
}
/** A draft with the fields that the record has now. */
function withCurrentFields<V extends object>(
  draft: FormDraft<V>,
  opened: V,
  reloadedFields: readonly (keyof V)[] = [],
): FormDraft<V> {
  const reloaded = Object.fromEntries(reloadedFields.map((name) => [name, opened[name]]));
  const emptyFields = Object.fromEntries((draft.empty ?? []).map((name) => [name, undefined]));
  const versions = [draft.opened, draft.values, draft.sent?.created, emptyFields]; // a field of any of them isn't new
  const update = (record: V): V => ({ ...emptyFields, ...withNewFields(record, versions, opened), ...reloaded });
  return {
    opened: update(draft.opened),
    values: update(draft.values),
    step: draft.step,
    sent: draft.sent && { ...draft.sent, created: update(draft.sent.created) },
    unanswered: draft.unanswered && update(draft.unanswered),
  };
}
