// What other features use of label printing.
import type { MadeLine } from './documentLabels';

/** Labels for what a document has made: the list of them opens, and can be changed before it is printed. */
export const printMadeGoods = async (lines: readonly MadeLine[], madeAt: string): Promise<void> =>
  (await import('./documentLabels')).printMadeGoods(lines, madeAt);
