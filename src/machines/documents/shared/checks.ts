import { t, type TextKey } from '@/core/texts';
import type { RowKind } from '@/machines/forms/description';
import { errorOf, isFixed, isShown } from '@/machines/forms/rows';
import type { DocumentCheck, Complaint, Doc, Line, LineRules } from '../description';
import { verifyDataValidity, verifyProductUnit, verifyQtyReceiveOrder } from '../lines/checks';
import { linesOf } from '../lines/lines';

/** Checks that every row that can be changed is filled, and rightly. The complaint is about the first that isn't. */
export const headerFilled =
  <D extends Doc>(rows: readonly RowKind<D>[]): DocumentCheck<D> =>
  (doc, { user }) => {
    for (const row of rows) {
      const text = isShown(row, doc, user) && !isFixed(row, doc, user) && errorOf(row, doc, user);
      if (text) return { text, seconds: 1, row: row.label };
    }
    return undefined;
  };
export const hasSalesman =
  <D extends Doc>(setting: 'staff_required_purchase' | 'staff_required_inventory'): DocumentCheck<D> =>
  (doc, { user }) =>
    user.settings[setting] && !doc.salesman_staff_id
      ? {
          text: t(setting === 'staff_required_purchase' ? 'salesman_missing' : 'please_select_salesman'),
          seconds: 1,
          row: 'salesman',
        }
      : undefined;
export const hasLines =
  <D extends Doc, L extends Line>(rules: LineRules<D, L>, words: TextKey = 'please_add_goods'): DocumentCheck<D> =>
  (doc) =>
    linesOf(rules, doc).length ? undefined : { text: t(words), seconds: 1 };

type LineCheck<L> = (lines: L[], action: 'audit' | '') => Complaint | undefined;
/** Checks of all lines, also of those that a search hides. */
export const onLines =
  <D extends Doc, L extends Line>(rules: LineRules<D, L>, ...checks: LineCheck<L>[]): DocumentCheck<D> =>
  (doc, { forAudit }) => {
    for (const check of checks) {
      const complaint = check(linesOf(rules, doc), forAudit ? 'audit' : '');
      if (complaint) return complaint;
    }
    return undefined;
  };
/** For `linesRight`: a line that counts nothing may be audited, too. */
export const zeroAllowed = (lines: readonly Line[]): Complaint | undefined => verifyQtyReceiveOrder(lines);
/**
 * Units, quantities and limits, as most kinds check them. `quantities` says how far a document gets with a line that
 * counts nothing, and brings no gift:
 *
 *     absent         it can be saved, but not audited
 *     `zeroAllowed`  it can also be audited
 *     `verifyQty`    it can't even be saved
 */
export const linesRight = <D extends Doc, L extends Line>(
  rules: LineRules<D, L>,
  quantities: LineCheck<L> = verifyQtyReceiveOrder,
): DocumentCheck<D> => onLines(rules, verifyProductUnit, quantities, verifyDataValidity);
