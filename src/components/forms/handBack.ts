import { fail, success } from '@/core/server/http';
import type { TextKey } from '@/core/texts';
import type { Action } from './kind';

/**
 * The main action of a form that another page has opened: that page gets the record, and this one closes. Nothing is
 * sent. `refuses` says what no single row can.
 */
export const handBack = <V extends object, P>(
  give: (values: V, params: P) => void,
  { label = 'save', refuses }: { label?: TextKey; refuses?(values: V): string | undefined } = {},
): Action<V, P, unknown> => ({
  label,
  call: async (values) => {
    const errors = refuses?.(values);
    return errors ? fail({ errors }) : success({ data: true });
  },
  crash: '交回内容失败',
  done(_, { form, params, leave }) {
    give(form.get().values, params);
    leave().goBack();
  },
});
