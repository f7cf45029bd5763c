import { type ApiResult, mapRows } from '@/core/server/http';
import { type CategoryBranch, categoryTree } from './ChainGoodsLeftTree';
import { getChainGoodsCategoryList, type GoodsCategory } from './chainProducts';
import type { PickerSource } from './choicePage';

export type ChosenCategory = Pick<GoodsCategory, 'item_type_id' | 'item_type_name'>;
/** What can be chosen of the categories: the tree that some rule makes of them. */
export const loadCategories = async (
  treeOf = categoryTree,
  query?: { filter_non_item_type_is: true },
): Promise<ApiResult<CategoryBranch[]>> => mapRows(await getChainGoodsCategoryList(query), treeOf);
/** Goods categories as a tree. Each stands for itself: those below it are chosen on their own. */
export const goodsCategories = {
  title: 'select_category',
  searchPlaceholder: 'search_category_name',
  searchedBy: 'client',
  startsFolded: true,
  parentTicks: 'independent',
  load: () => loadCategories(),
  children: ({ children }) => children,
  text: ({ name }) => name,
  toChoice: ({ record: { item_type_id, item_type_name } }) => ({ item_type_id, item_type_name }),
  id: ({ item_type_id }: Pick<GoodsCategory, 'item_type_id'>) => item_type_id,
} satisfies PickerSource<CategoryBranch, ChosenCategory, object>;
