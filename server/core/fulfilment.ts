// What of a document has been sent or taken in by others that were made from it.
import type { Line } from '../../src/components/documents/kind';
import { minus, num, over, plus, times } from '../../src/core/numbers';

type Goods = readonly Pick<Line, 'product_variant_id' | 'base_unit_qty' | 'gift_base_unit_qty'>[];
/** `of`: the documents that it was made from. */
interface Use {
  of: readonly string[];
  lines: Goods;
}
const countOf = (line: Goods[number]): string => plus(line.base_unit_qty, line.gift_base_unit_qty);
/** Two of three pieces that weigh 4.6 leave a crumb of the third. */
const isLeft = (count: string): boolean => num(count).gt('0.000001');
/** So many units: 3.06666667 are two pieces of 1.53333333, and not 2.00000001. */
function unitsIn(base: string, rate = '1'): string {
  const units = over(base, rate);
  const even = times(units, 1, 4);
  return isLeft(minus(units, even)) || isLeft(minus(even, units)) ? units : even;
}

/** Each piece counts once, for the first document that still waits for it. */
export function fulfil(sources: readonly { id: string; lines: Goods }[], uses: readonly Use[]) {
  const keyOf = (id: string, { product_variant_id: variant }: Goods[number]) => `${id} ${variant}`;
  const due = new Map<string, string>();
  for (const { id, lines } of sources)
    for (const line of lines) due.set(keyOf(id, line), plus(due.get(keyOf(id, line)), countOf(line)));
  const begun = new Set<string>();
  for (const { of, lines } of uses)
    for (const line of lines) {
      let left = countOf(line);
      for (const id of of) {
        const wanted = due.get(keyOf(id, line)) ?? '0';
        const taken = num(left).lt(num(wanted)) ? left : wanted;
        if (!isLeft(taken)) continue;
        begun.add(id);
        due.set(keyOf(id, line), minus(wanted, taken));
        left = minus(left, taken);
      }
    }
  return {
    /** What its lines still wait for; what is paid for comes first. */
    linesLeft<L extends Line>(id: string, lines: readonly L[]): L[] {
      const open = new Map(due); // several lines of the same goods share what is due
      return lines.flatMap((line) => {
        const all = countOf(line);
        const rest = open.get(keyOf(id, line)) ?? all;
        const left = num(rest).lt(num(all)) ? rest : all;
        open.set(keyOf(id, line), minus(rest, left));
        if (!isLeft(left)) return [];
        const base_unit_qty = num(left).lt(num(line.base_unit_qty)) ? left : line.base_unit_qty;
        const gift_base_unit_qty = minus(left, base_unit_qty);
        const use_unit_qty = unitsIn(base_unit_qty, line.use_unit_rate);
        const gift_use_unit_qty = unitsIn(gift_base_unit_qty, line.gift_use_unit_rate);
        return [{ ...line, base_unit_qty, use_unit_qty, gift_base_unit_qty, gift_use_unit_qty }];
      });
    },
    state: (id: string, lines: Goods): 'none' | 'part' | 'all' =>
      lines.every((line) => !isLeft(due.get(keyOf(id, line)) ?? countOf(line)))
        ? 'all'
        : begun.has(id)
          ? 'part'
          : 'none',
  };
}
