// Goods of other documents that become lines of a transfer.
import type { Doc, Line } from '@/machines/documents/kind';
import { joinLines } from '@/machines/documents/lines/lines';
import { withGifts } from '@/machines/documents/shared';
import { atUnitPrice } from './chainPrices';

/** One line for each of the goods, at the prices that were agreed. */
const linesFrom = (sources: readonly (readonly Line[])[]): Line[] =>
  joinLines(
    sources.flat().map((line) => ({
      ...(line.gift_use_unit ? line : withGifts(line)),
      product_id: line.product_variant_id,
      assist_unit_qty: line.assist_unit_qty ?? '0',
    })),
  ).map((line) => atUnitPrice(line, 'goods'));

/**
 * The goods of the chosen documents. `previousIds`: of those that were chosen before. If all of these are still among
 * them, their counted quantities stay.
 */
export function goodsFrom<R extends Doc>(
  chosen: readonly R[],
  linesOf: (source: R) => readonly Line[],
  previousIds: readonly string[],
  countedLines: Line[],
): Line[] {
  const keepsPrevious = previousIds.length > 0 && previousIds.every((id) => chosen.some((one) => one.id === id));
  if (!keepsPrevious) return linesFrom(chosen.map(linesOf));
  const added = chosen.filter(({ id = '' }) => !previousIds.includes(id));
  return added.length ? linesFrom([countedLines, ...added.map(linesOf)]) : countedLines;
}
