import type { User } from '@/core/rights/user';
import type {
  Complaint,
  Doc,
  KindBasics,
  KindList,
  KindOperations,
  KindPages,
  KindRecord,
  Line,
  Operation,
  OperationObjection,
  Question,
  ResultType,
} from '../description';
import type { LostOperation, OpenDocument } from '../open/createOpenDocument';
import type { ResultRouteParams } from './resultParams';

/** What an operation works with while it runs. */
export interface OperationRun<D extends Doc, L extends Line> {
  kind: RunningKind<D, L>;
  document: OpenDocument<D>;
  name: string;
  operation: Operation<D>;
  host: OperationHost<D>;
}
export type RunningKind<D extends Doc, L extends Line> = KindBasics &
  Pick<KindRecord<D, L>, 'lines' | 'read' | 'toBody'> &
  KindOperations<D> &
  Partial<Pick<KindPages<D>, 'page' | 'form'> & KindList<D>>;

export const operationOf = <D extends Doc>(kind: KindOperations<D>, name: string): Operation<D> => {
  const operation = kind.operations[name];
  if (!operation) throw new Error(`No operation ${name}`);
  return operation;
};

/**
 * What the operation does to its document: `save`, `audit`, `delete` … The result page tells the user that, so its type
 * tells it here, too.
 */
export const effectOf = <D extends Doc>({ resultPage }: Operation<D>): ResultType | undefined => resultPage?.type;

/** The call to the server. If its answer gets lost, the document keeps it as its lost operation. */
export type OperationCall<D> = LostOperation<D> & { values: D };

/** What an operation needs from the screen on which it runs. */
export interface OperationHost<D extends Doc> {
  user: User;
  now(): Date;
  ask(question: Question): Promise<boolean>;
  showComplaint(complaint: Complaint): void;
  showMessage(texts: unknown): void; // why the server refused, or a text of the app: it stays until it has been read
  showObjection(objection: OperationObjection<D>): Promise<boolean>; // true: the user takes its way out
  showLoading(text: string): () => void; // until the result is called
  reportCrash(title: string, error: unknown): void;
  writeOperationLog(entry: { command: string; content: string; type: string; startedAt: Date }): void;
  writeAppLog(text: string): void;
  /** Replaces this very screen by the result page, even if the user is on another one meanwhile. */
  openResultPage(page: ResultRouteParams, onTop: boolean): void;
  /** Shows the text, and closes this very screen. */
  close(text: string): void;
  listFilter?: string; // of the list from which the document was opened
}
