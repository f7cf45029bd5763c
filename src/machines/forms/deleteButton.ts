import type { deletionOf } from '@/components/calls/deletion';
import type { Step } from '@/components/calls/steps';
import type { FormAction, FormContext } from './description';

type Deletion = ReturnType<typeof deletionOf> & Pick<Step<unknown>, 'crashTitle' | 'operationLog' | 'appLog'>;

/** The button that deletes the record of a form. `deletion` is the step, which the list of the records can use, too. */
export const deleteButton = <V extends object, P>(
  deletion: (record: V, context: FormContext<V, P>) => Deletion,
  rest: Omit<FormAction<V, P, unknown>, keyof Deletion | 'label' | 'isDestructive'>,
): FormAction<V, P, unknown> => ({
  label: 'delete',
  isDestructive: true,
  loadingText: 'deleting',
  call: (record, context) => deletion(record, context).call(),
  findAnswer: (record, context) => deletion(record, context).findAnswer(),
  crashTitle: (context) => deletion(context.form.get().opened, context).crashTitle,
  operationLog: (_, { answer, opened, ...context }) => deletion(opened, context).operationLog?.(answer),
  appLog: (record, context) => deletion(record, context).appLog,
  ...rest,
});
