import { mapRows } from '@/core/server/http';
import type { CategoryBranch } from '@/machines/pickers/ChainGoodsLeftTree';
import { pickOne, pickOneOrNone } from '@/machines/pickers/choicePage';
import { type ChosenCategory, goodsCategories, loadCategories } from '@/machines/pickers/goodsCategories';
import { loadTree, pruneTree } from './tree';

interface TreeLimits {
  /** The deepest level that is shown; the first is 1. */
  maxLevel?: number;
  /** These can't be chosen. */
  excludeIds?: readonly string[];
}
const Places = pickOne<CategoryBranch, ChosenCategory, TreeLimits>({
  ...goodsCategories,
  title: 'choose_classify',
  searchPlaceholder: 'search_classify',
  startsFolded: false,
  async load({ maxLevel = 2, excludeIds = [] }) {
    return mapRows(await loadTree(), (rows) => pruneTree(rows, maxLevel, excludeIds));
  },
});
/** Where a category or the items of one go. */
export const SelectClassify = ({
  onSelect,
  ...limits
}: TreeLimits & { onSelect: (category: ChosenCategory) => void }) => <Places {...limits} onComplete={onSelect} />;
/** The category of an item. */
export const SelectProductCategory = pickOneOrNone<CategoryBranch, ChosenCategory>({
  ...goodsCategories,
  title: 'choose_item_category',
  load: () => loadCategories(undefined, { filter_non_item_type_is: true }),
});
