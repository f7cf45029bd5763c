import { stateOf } from '@/components/badges/StateLabel';
import { whileLoading } from '@/components/calls';
import { askWhichVersion, confirm } from '@/components/dialogs';
import { getChainLocation } from '@/core/api/locations';
import { bringDrafts, draftFileName } from '@/core/drafts';
import { isAlike } from '@/core/equal';
import { toviLog } from '@/core/logging/logger';
import { Toast } from '@/core/overlay';
import { currentUser } from '@/core/rights/user';
import { type ApiResult, fail, isUndecided, isUnreachable, success } from '@/core/server/http';
import { t } from '@/core/texts';
import { delay } from '@/core/wait';
import type { Doc, Line } from '../description';
import { isStored } from '../lines/compareLines';
import { linesOf, withLines } from '../lines/lines';
import { findNew, noteAnswered } from '../operations/findNew';
import type { OpenDocument, Progress } from './createOpenDocument';
import { type DocumentDraft, readDraft } from './documentDraft';
import type { Documents, Openable } from './documentsOf';
import { mergeDocument } from './mergeDocument';

/** Gives the document that is open already. Otherwise the server's, or a new one, with the changes of its draft. */
export function loadDocument<D extends Doc, L extends Line>(
  of: Documents<D, L, Openable<D, L>>,
  id = '',
): Promise<ApiResult<OpenDocument<D>>> {
  const document = of.documents.at(id);
  if (document && !document.get().isClosed) return Promise.resolve(success({ data: document }));
  const loading = of.loading.get(id) ?? readDocument(of, id).finally(() => of.loading.delete(id));
  of.loading.set(id, loading);
  return loading;
}
async function readDocument<D extends Doc, L extends Line>(
  { kind, documents, drafts: draftStore }: Documents<D, L, Openable<D, L>>,
  id: string,
): Promise<ApiResult<OpenDocument<D>>> {
  if (kind.draft && id) await bringDrafts(kind.draft);
  const file = draftFileName(kind.draft ?? '', id);
  const draft = kind.draft ? await readDraft(kind, draftStore, file) : undefined;
  /** Opens the document with its draft as a change, so that the user is asked before it is given up. */
  const openWithDraft = (doc: D, { values, lostOperation }: DocumentDraft<D>, state?: Progress<D>) => {
    const document = documents.open(doc, { lostOperation, writers: draft?.writers, ...state });
    document.change(() => values);
    Toast.info(t('draft_is_back'), 2);
    return success({ data: document });
  };
  const response = id ? await kind.read(id) : success({ data: kind.create(currentUser(), new Date()) });
  // The draft can be continued without a network: changes by colleagues are looked for before it is sent. It can be
  // continued, too, if a colleague has deleted the document: a save then offers to make a new one.
  if (draft && response.isFail() && (isUnreachable(response.fail()) || !isUndecided(response))) {
    const opened = draft.opened ?? { ...draft.values, [kind.lines.field]: [{}] }; // so that the draft counts as changed
    return openWithDraft(opened, draft, { isDraftOnly: true });
  }
  if (response.isFail()) return response;
  const { data } = response.success();
  const doc = withLines(kind.lines, data, linesOf(kind.lines, data)); // the service may leave out an empty list
  if (!draft) return success({ data: documents.open(doc) });
  const outcome = id ? await checkDraftOfStored(kind, draft, doc) : await checkDraftOfNew(kind, draft);
  switch (outcome.is) {
    case 'current':
      return openWithDraft(doc, outcome.draft);
    case 'undecided':
      return fail({ errors: t('unsaved_here') });
    case 'kept':
      return success({ data: documents.open(doc) });
    case 'obsolete':
      draftStore.drop(file);
      if (id) toviLog(`${kind.logName}[${doc.order_no ?? ''}]：草稿已过期`);
      return success({ data: documents.open(doc) });
  }
}

/** What became of a draft while its document wasn't open. */
type DraftOutcome<D> =
  | { is: 'current'; draft: DocumentDraft<D> } // the user goes on from it
  | { is: 'obsolete' } // its changes are stored, or were given up
  | { is: 'kept' } // it stays on the phone, but isn't shown
  | { is: 'undecided' }; // the user hasn't chosen between its changes and a colleague's

/** In milliseconds: how long a page waits at most while a lost answer is looked for. The next attempt looks again. */
const SEARCH_TIMEOUT = 8000;
/** The draft may have been sent, but the app was closed, or the page left, before the answer came. */
async function checkDraftOfNew<D extends Doc, L extends Line>(
  kind: Openable<D, L>,
  draft: DocumentDraft<D>,
): Promise<DraftOutcome<D>> {
  const { lostOperation } = draft;
  if (!lostOperation?.values) return { is: 'current', draft };
  const search = Promise.race([findNew(kind, lostOperation, currentUser()), delay(SEARCH_TIMEOUT)]);
  const status = await whileLoading(search, t('looks_for_sent'));
  if (status?.is !== 'done') return { is: 'current', draft };
  const { answer } = status;
  noteAnswered(kind, answer);
  const state = stateOf(kind, answer)?.name;
  Toast.info(t('sent_is_stored', { orderNo: answer.order_no ?? '', state: state ? t(state) : '' }), 3);
  return { is: 'obsolete' };
}

/**
 * Compares the draft with the document as it is stored now:
 *
 *   changed since the draft was begun     the draft
 *   nothing                               stays
 *   the draft itself has been stored      is dropped
 *   the state: it is audited              is kept if the audit can be taken back, unless the user gives it up
 *   the state otherwise                   is dropped, and the user is told
 *   the content, by a colleague           is merged; where both have changed the same, the user chooses
 */
async function checkDraftOfStored<D extends Doc, L extends Line>(
  kind: Openable<D, L>,
  draft: DocumentDraft<D>,
  latest: D,
): Promise<DraftOutcome<D>> {
  const { values, lostOperation } = draft;
  // An answer that only gives a new document its id says nothing of its state: it waits for its audit.
  const isSameState = (values.state_code ?? 10) === (latest.state_code ?? 10);
  if (values.updated_at === latest.updated_at && isSameState) return { is: 'current', draft };
  // It may have been stored by a call whose answer got lost when the app was closed.
  if (lostOperation?.values === values && isStored(kind, lostOperation.sent, latest)) return { is: 'obsolete' };
  if (!isSameState) {
    if (isStored(kind, values, latest)) return { is: 'obsolete' };
    const canGoOn = latest.state_code === 20 && kind.operations?.antiAudit !== undefined;
    if (canGoOn && !(await confirm([t('draft_is_kept')], t('drop_draft'), true, t('i_see')))) return { is: 'kept' };
    if (!canGoOn) Toast.info(t('draft_overtaken'), 3);
    return { is: 'obsolete' };
  }
  const { stored, ifMineWins, ifTheirsWins, needsChoice, conflicts } = mergeDocument(kind, latest, draft);
  const choice = needsChoice ? await askWhichVersion([t('colleague_while_writing'), ...conflicts].join('\n')) : 'mine';
  if (!choice) return { is: 'undecided' };
  const merged = choice === 'mine' ? ifMineWins : ifTheirsWins;
  return isAlike(merged, stored) ? { is: 'obsolete' } : { is: 'current', draft: { values: merged } };
}

/** For a list: reads the document and its store before the page opens. Without a network, a draft is enough. */
export const preloadDocument =
  <D extends Doc, L extends Line>(of: Documents<D, L>) =>
  async (row: D): Promise<ApiResult<unknown>> => {
    const location_id_list = row[of.kind.list.storeField ?? 'location_id'] as string | undefined;
    const [document, store] = await Promise.all([
      loadDocument(of, row.id),
      location_id_list && getChainLocation({ location_id_list, limit: 1, offset: 0 }),
    ]);
    if (document.isFail() || !store || store.isSuccess() || isUnreachable(store.fail())) return document;
    document.success().data.setClosed();
    return store;
  };
