import type { LostOperation } from './openDocument';

/** How a draft file keeps a lost operation, under the names that phones have stored. */
export interface DraftedOperation<D> {
  operation: string;
  of?: boolean; // whether the draft is still the document that was sent
  sent: D;
  at: number;
  by?: number;
  id?: string;
}
export const toDrafted = <D>(
  { operation, sent, sentAt, sentByRun, storedId }: LostOperation<D>,
  isUnchanged: boolean,
): DraftedOperation<D> => ({ operation, of: isUnchanged, sent, at: sentAt, by: sentByRun, id: storedId });
export const fromDrafted = <D>(
  { operation, of: isUnchanged, sent, at, by, id }: DraftedOperation<D>,
  draft: D,
): LostOperation<D> => ({
  operation,
  values: isUnchanged ? draft : undefined,
  sent,
  sentAt: at,
  sentByRun: by,
  storedId: id,
});
