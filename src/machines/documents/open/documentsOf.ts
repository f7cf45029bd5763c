import { AppState } from 'react-native';
import { idInDraftName, draftFileName, drafts } from '@/core/drafts';
import type { ApiResult } from '@/core/server/http';
import { perSession } from '@/core/server/session';
import { OTHER_PLACE } from '@/core/store';
import { onTabMessage, postToTabs } from '@/platform/browserTabs';
import type { Doc, DocumentKind, Line } from '../description';
import { areUnrelated, hasSameContent } from '../lines/compareLines';
import type { DraftStore, LostOperation, OpenDocument } from './createOpenDocument';
import { readDraft } from './documentDraft';
import { openDocuments, type OpenDocuments } from './openDocuments';

export type Openable<D extends Doc, L extends Line> = Pick<
  DocumentKind<D, L>,
  'name' | 'lines' | 'create' | 'read' | 'logName' | 'draft'
> &
  Partial<Pick<DocumentKind<D, L>, 'eventDate' | 'list' | 'page' | 'form' | 'states' | 'operations'>>;
/** A kind with the documents of it that are open. */
export interface Documents<D extends Doc, L extends Line, K extends Openable<D, L> = DocumentKind<D, L>> {
  kind: K;
  documents: OpenDocuments<D>;
  drafts: typeof drafts;
  /** Documents that are being read: screens that open together get the same one. */
  loading: Map<string, Promise<ApiResult<OpenDocument<D>>>>;
}
/**
 * To be called once for each kind: `export const orders: Documents<Order, OrderLine> = documentsOf(order)`. `draftStore`:
 * where its drafts are, if not in files.
 */
export const documentsOf = <D extends Doc, L extends Line, K extends Openable<D, L> = DocumentKind<D, L>>(
  kind: K,
  draftStore: typeof drafts & Pick<DraftStore, 'onlyNew'> = drafts,
): Documents<D, L, K> => {
  const documents = openDocuments<D>(kind, draftStore);
  const loading: Documents<D, L>['loading'] = new Map();
  perSession(() => {
    documents.clear();
    loading.clear();
  });
  AppState.addEventListener('change', (state) => {
    if (state !== 'active') void documents.announceDrafts((file) => postToTabs(`written ${file}`));
  });
  onTabMessage((message) => {
    if (message === OTHER_PLACE) {
      documents.rewriteDrafts();
      void draftStore.flush(); // this tab is about to reload
      return;
    }
    const { draft: key = ' ' } = kind; // no file's name begins with a blank
    const [event = '', file = ''] = message.split(' ');
    if (!file.startsWith(key) || !file.endsWith(draftFileName(''))) return;
    switch (event) {
      case 'written': // another tab has changed the draft
        void readDraft(kind, draftStore, file).then((draft) => draft && documents.takeOverDraft(draft));
        break;
      case 'stored': // another tab has stored a new document
        void noteStoredByOtherTab(kind, documents, idInDraftName(key, file));
        documents.rewriteDrafts();
        break;
    }
  });
  return { kind, drafts: draftStore, documents, loading };
};

/**
 * Another tab has stored a new document. The new one that is open here may be the same, with later changes. It is treated
 * as if this tab had sent it and got no answer: the next operation then looks whether it is stored already.
 */
async function noteStoredByOtherTab<D extends Doc, L extends Line>(
  kind: Openable<D, L>,
  documents: OpenDocuments<D>,
  id: string,
): Promise<void> {
  const document = documents.at();
  const { values, opened, lostOperation: previous } = document?.get() ?? {};
  if (!document || !values || values === opened) return;
  const lostOperation: LostOperation<D> = {
    operation: 'save',
    values,
    sent: values,
    sentAt: Date.now(),
    storedId: id,
  };
  document.setLostOperation(lostOperation); // until the stored document has been read
  const response = await kind.read(id);
  if (response.isFail() || document.get().lostOperation?.storedId !== id) return;
  const stored = response.success().data;
  if (areUnrelated(values, stored)) return document.setLostOperation(previous);
  const isUnchangedSince = hasSameContent(kind, values, stored);
  document.setLostOperation({ ...lostOperation, values: isUnchangedSince ? values : undefined, sent: stored });
}
