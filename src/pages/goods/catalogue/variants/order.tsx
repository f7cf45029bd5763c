// Options and their values in an order that the user makes.
import { useCallback } from 'react';
import type { EditedRecord } from '@/components/kind';
import { useOpen } from '@/components/record';
import { t } from '@/core/texts';
import { handBack } from '@/machines/forms/handBack';
import type { FormKind } from '@/machines/forms/kind';
import { HandSorted, HandSortedRows } from '@/machines/lists/HandSorted';
import { type OpenOption, type OptionsForm, type OptionValue, sortOptions, sortValues } from '../options';

export interface Order {
  form: OptionsForm;
  onChangeData: (sorted: OptionsForm) => void;
}
const idOf = ({ key }: { key: number }) => String(key);
const nameOf = ({ name }: OpenOption) => name;
const textOf = ({ text }: OptionValue) => text;
type Sort<T> = (rows: readonly T[]) => readonly T[];

function Values({ form, option: { key, values } }: { form: EditedRecord<OptionsForm>; option: OpenOption }) {
  const sort = useCallback(
    (rule: Sort<OptionValue>) =>
      void form.change((current) =>
        sortValues(
          current,
          current.options.findIndex((one) => one.key === key),
          rule,
        ),
      ),
    [form, key],
  );
  return <HandSortedRows rows={values} id={idOf} name={textOf} onSort={sort} />;
}
function Rows({ form }: { form: EditedRecord<OptionsForm> }) {
  const options = useOpen(form, ({ values }) => values.options);
  const sort = useCallback(
    (rule: Sort<OpenOption>) => void form.change((current) => sortOptions(current, rule)),
    [form],
  );
  const values = useCallback((option: OpenOption) => <Values form={form} option={option} />, [form]);
  return <HandSorted rows={options} id={idOf} name={nameOf} onSort={sort} below={values} />;
}
export const orderForm: FormKind<OptionsForm, Order> = {
  title: () => t('sort'),
  load: ({ form }) => form,
  confirmLeave: 'free',
  cards: [],
  Rows,
  actions: [handBack((sorted, { onChangeData }) => onChangeData(sorted), { label: 'confirm' })],
};
