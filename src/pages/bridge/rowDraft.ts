// New documents of the bridge are kept in the store, one of each kind: the page on which the next one begins offers to
// go on with it.
import { type RowDraft } from '@/core/drafts';
import { draftFiles } from '@/core/draftFiles';
import { inTurn } from '@/core/store/rows';
import { delay } from '@/core/wait';
import type { BridgeOrder } from './kind';

interface Row<D> {
  read(): D | undefined;
  write(doc: D): void;
  clear(): void;
}
/** Stored documents have no draft: what is changed in them lives as long as their page. */
export const rowDraft = <D extends BridgeOrder>(key: RowDraft, row: Row<D>) => {
  const isNew = (name: string) => name.startsWith(`${key}@`);
  return draftFiles({
    read: async (name) => (isNew(name) ? JSON.stringify(row.read() ?? null) : undefined),
    async write(name, text) {
      if (!isNew(name)) return;
      row.write(JSON.parse(text) as D);
      await delay(0);
      await inTurn(async () => undefined); // the row is in its table
    },
    async remove(name) {
      if (isNew(name)) row.clear();
    },
  });
};
