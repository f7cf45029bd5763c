// Options and their values in an order that the user makes.
import { useCallback } from 'react';
import { useOpen } from '@/components/record';
import type { EditedRecord } from '@/components/types';
import { t } from '@/core/texts';
import type { FormKind } from '@/machines/forms/description';
import { handBack } from '@/machines/forms/handBack';
import { SortableList, SortableRows } from '@/machines/lists/SortableList';
import { type EditableOption, type OptionsForm, type OptionValue, sortOptions, sortValues } from '../options';

export interface OptionOrderParams {
  form: OptionsForm;
  onChangeData: (sorted: OptionsForm) => void;
}
const idOf = ({ key }: { key: number }) => String(key);
const nameOf = ({ name }: EditableOption) => name;
const textOf = ({ text }: OptionValue) => text;
type Sort<T> = (rows: readonly T[]) => readonly T[];

function Values({ form, option: { key, values } }: { form: EditedRecord<OptionsForm>; option: EditableOption }) {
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
  return <SortableRows rows={values} keyOf={idOf} nameOf={textOf} onSort={sort} />;
}
function Rows({ form }: { form: EditedRecord<OptionsForm> }) {
  const options = useOpen(form, ({ values }) => values.options);
  const sort = useCallback(
    (rule: Sort<EditableOption>) => void form.change((current) => sortOptions(current, rule)),
    [form],
  );
  const values = useCallback((option: EditableOption) => <Values form={form} option={option} />, [form]);
  return <SortableList rows={options} keyOf={idOf} nameOf={nameOf} onSort={sort} renderBelow={values} />;
}
export const optionOrderForm: FormKind<OptionsForm, OptionOrderParams> = {
  title: () => t('sort'),
  load: ({ form }) => form,
  confirmLeave: false,
  cards: [],
  List: Rows,
  actions: [handBack((sorted, { onChangeData }) => onChangeData(sorted), { label: 'confirm' })],
};
