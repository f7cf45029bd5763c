import { openRecord } from '@/components/record';
import type { EditedRecord } from '@/components/types';
import type { User } from '@/core/rights/user';
import type { RowKind } from './description';
import { mergeChanges, type Merger } from './merge';
import { errorOf } from './rows';

interface PageState<V> {
  /** Rows whose fault is shown, since they were left or a save was tried. */
  touched: ReadonlySet<unknown>;
  unanswered?: V;
  /** The one that is open, if the form has steps. */
  step: number;
}
/** The record of a form, with the state of its page. */
export interface OpenForm<V> extends EditedRecord<V, PageState<V>> {
  touch(rows: readonly unknown[]): void;
  /** Called when a save got no answer: the server may have the record as it is now. */
  noteUnanswered(): void;
  setUnanswered(unanswered: V | undefined): void;
  goToStep(step: number): void;
}
/** `merge`: for records that hold lists. */
export function openForm<V extends object>(
  initialValues: V,
  step = 0,
  merge: Merger<V>['merge'] = mergeChanges,
): OpenForm<V> {
  const { set, ...record } = openRecord<V, PageState<V>>(initialValues, { touched: new Set(), step });
  return {
    ...record,
    setStored(latest) {
      const { opened, unanswered } = record.get();
      record.setStored(latest);
      // What was sent is compared with the new `opened` from now on, so it gets what colleagues have changed:
      //
      //          opened   sent    latest   `unanswered` from now on
      //   name   A        B       A        B
      //   memo   empty    empty   X        X, since the user hasn't deleted the colleague's memo
      if (unanswered) set({ unanswered: merge(latest, { opened, values: unanswered }) });
    },
    noteUnanswered() {
      const { unanswered: earlier, opened, values } = record.get();
      // What an earlier call has changed, and this one has taken back, may be stored, too.
      set({ unanswered: earlier ? merge(earlier, { opened, values }) : values });
    },
    goToStep: (next) => set({ step: next }),
    setUnanswered: (unanswered) => set({ unanswered }),
    touch(rows) {
      const { touched } = record.get();
      if (rows.some((row) => !touched.has(row))) set({ touched: new Set([...touched, ...rows]) });
    },
  };
}

/** For the rows of a form: each shows what is wrong once the user has left it, until it is corrected. */
export const errorHandlers = <V extends object>(form: OpenForm<V>, user: User) => ({
  errorOf: (row: RowKind<V>): string | undefined =>
    form.get().touched.has(row) ? errorOf(row, form.get().values, user) : undefined,
  onBlur: (row: RowKind<V>): void => form.touch([row]),
});
