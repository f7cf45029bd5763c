import { isEqual } from '@/core/equal';
import { Modal } from '@/core/overlay';
import { t } from '@/core/texts';
import type { Opened } from '../kind';
import type { FormKind, Row } from './kind';
import { type Changed, clashes, laidOver, shownIn, textOf, wordsIn } from './open';

/**
 * What goes out of a changed record: the own changes over what the server holds by now. Undefined where a colleague has
 * changed the same since: the user is told what stands there, and the next press sends it. `lay`: for records that are
 * more than fields.
 */
export function overNewest<V extends object>(
  { cards }: Pick<FormKind<V>, 'cards'>,
  form: Opened<V>,
  stored: V,
  lay: { over(stored: V, held: Changed<V>): V; clashes(stored: V, held: Changed<V>): boolean } = {
    over: laidOver,
    clashes,
  },
): V | undefined {
  const held: Changed<V> = form.get();
  const { opened, values } = held;
  const next = lay.over(stored, held);
  if (!lay.clashes(stored, held)) return next;
  const both = (at: (record: V) => unknown) =>
    !isEqual(at(opened), at(values)) && !isEqual(at(opened), at(stored)) && !isEqual(at(values), at(stored));
  const rows = cards
    .flatMap((card) => ('make' in card ? [] : card.rows))
    .filter((row): row is Row<V> => !('make' in row));
  const theirs = rows
    .filter((row) => both((record) => shownIn(row, record)))
    .map((row) => `${textOf(row.label, stored)}: ${wordsIn(row, stored) || '-'}`);
  form.stored(stored);
  form.change(() => next);
  Modal.alert(t('tip'), [t('colleague_changed_same'), ...theirs].join('\n'), [{ text: t('i_see') }]);
  return undefined;
}
