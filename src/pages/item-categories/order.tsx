// The order of the categories on one level.
import { useCallback } from 'react';
import { formPage } from '@/components/forms/FormPage';
import type { FormKind } from '@/components/forms/kind';
import type { Opened } from '@/components/kind';
import { HandSorted } from '@/components/lists/HandSorted';
import { mergeOrder } from '@/components/lists/tree';
import type { CategoryBranch } from '@/components/pickers/ChainGoodsLeftTree';
import { useOpen } from '@/components/record';
import { type ApiResult, success, unsent } from '@/core/server/http';
import { t } from '@/core/texts';
import { sortCategory } from './api';
import { logOf } from './steps';
import { readLevel } from './tree';

interface Level {
  rows: readonly CategoryBranch[];
}
const idOf = ({ id }: CategoryBranch) => id;
const nameOf = ({ name }: CategoryBranch) => name;
function Rows({ form }: { form: Opened<Level> }) {
  const rows = useOpen(form, ({ values }) => values.rows);
  const sort = useCallback(
    (rule: (rows: Level['rows']) => Level['rows']) => void form.change((now) => ({ rows: rule(now.rows) })),
    [form],
  );
  return <HandSorted rows={rows} id={idOf} name={nameOf} onSort={sort} />;
}
const order: FormKind<Level, { parent?: string }> = {
  title: () => t('sort_classify'),
  async read({ parent }) {
    const found = await readLevel(parent);
    return found.isSuccess() ? success({ data: { rows: found.success().data } }) : (found as ApiResult<never>);
  },
  cards: [],
  Rows,
  actions: [
    {
      label: 'save',
      async call({ rows }, { params: { parent } }) {
        const now = await readLevel(parent);
        if (!now.isSuccess()) return unsent(now);
        return sortCategory({ item_type_id_list: mergeOrder(rows.map(idOf), now.success().data.map(idOf)) });
      },
      crash: '保存分类排序失败',
      log: () => logOf('sort'),
      diary: ({ rows }) => `分类排序[${rows.map(nameOf).join()}]`,
    },
  ],
};
export const SortClassify = formPage(order);
