// Item categories; `getChainGoodsCategoryList` of the pickers reads them.
import { api } from '@/core/server/http';
import { serverCorePath } from '@/core/server/paths';
import type { GoodsCategory } from '@/machines/pickers/chainProducts';

export type NewCategory = Pick<GoodsCategory, 'item_type_name' | 'parent_id'>;
export const saveCategory = api.post<NewCategory, unknown>(`${serverCorePath}/item_types.json`);
export const editCategory = api.put<GoodsCategory, unknown>(`${serverCorePath}/item_types.json`);
export const deleteCategory = api.delete<{ item_type_id: string }, unknown>(
  `${serverCorePath}/item_types/{item_type_id}.json`,
);
/** All items of one category go into another. */
export const moveCategory = api.put<{ item_type_id: string; new_item_type_id: string }, unknown>(
  `${serverCorePath}/item_types/items_move.json`,
);
/** The order of categories on one level. */
export const sortCategory = api.put<{ item_type_id_list: readonly string[] }, unknown>(
  `${serverCorePath}/item_types/reorder.json`,
);
