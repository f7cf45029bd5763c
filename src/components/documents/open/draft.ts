import type { Doc, Line, LineRules } from '../kind';
import { linesOf, withLines } from '../lines/lines';

/** A draft counts only for the very state and age of the document it was made from: what a colleague changed is newer. */
export const isStale = (doc: Doc, draft: Doc): boolean =>
  draft.updated_at !== doc.updated_at || draft.state_code !== doc.state_code;

/** The lines of a draft over the server's. Lines that only the draft has, or only the server, are the server's matter. */
export function overlay<D extends Doc, L extends Line>(set: LineRules<D, L>, doc: D, draft: D): D {
  const saved = new Map(linesOf(set, draft).map((line) => [line.product_variant_id, line]));
  const lines = linesOf(set, doc).map((line) => {
    const own = saved.get(line.product_variant_id);
    return own ? set.restore(line, own) : line;
  });
  return withLines(set, doc, lines);
}

export const restoreLine = <L extends Line>(_line: L, saved: L): L => saved;
/** Only the count comes back, with its unit: 24 bottles never turn into 24 boxes. */
export const restoreCount =
  <L extends Line>(recompute: (line: L) => L) =>
  (line: L, saved: L): L =>
    recompute({
      ...line,
      use_unit: saved.use_unit,
      use_unit_rate: saved.use_unit_rate,
      use_unit_qty: saved.use_unit_qty,
    });
