// What can be done with a brand, wherever its button stands.
import { confirm } from '@/components/dialogs';
import { stillThere } from '@/components/stillThere';
import { takeStep } from '@/components/steps';
import type { OperationLogRecord } from '@/core/journal/systemLog';
import { Toast } from '@/core/overlay';
import { t, type TextKey } from '@/core/texts';
import { type Brand, deleteBrand, getBrandList } from './api';

export const logOf = (command: TextKey, name: string): OperationLogRecord => ({
  operate_cmd: t(command),
  operate_content: `${t(command)}${t('brand')}[${name}]`,
  operate_func: t('brand'),
});
export const deletion = ({ id, name }: Pick<Brand, 'id' | 'name'>) => ({
  loading: 'deleting' as const,
  call: () => deleteBrand({ id }),
  async look() {
    const left = await stillThere([id], getBrandList);
    return left && !left.length && {};
  },
  crash: '删除品牌失败',
  log: () => logOf('delete', name),
});
/** Asks first. `changed`: the list is another one now, also when a colleague was faster. */
export async function removeBrand(brand: Brand, changed: () => void): Promise<void> {
  if (!(await confirm([t('sure_delete_brand', { name: brand.name })], t('delete'), true))) return;
  await takeStep<unknown>({
    ...deletion(brand),
    on: `brand ${brand.id}`,
    name: 'delete',
    diary: `删除品牌[${brand.name}]`,
    done: () => void Toast.success(t('delete_success'), 1),
  });
  changed();
}
