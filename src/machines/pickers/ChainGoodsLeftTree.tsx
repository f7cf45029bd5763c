import { type ColumnNode, LoadedColumn } from '@/components/products/CategoryColumn';
import { type ApiResult, mapRows } from '@/core/server/http';
import { serverName } from '@/core/texts/serverNames';
import { getChainGoodsCategoryList, type GoodsCategory } from './chainProducts';

export interface CategoryBranch extends ColumnNode {
  children: readonly CategoryBranch[];
  record: GoodsCategory;
  /** Itself and all below it. */
  ids: string[];
}
/** The flat list as a tree, in its order. */
export function categoryTree(rows: readonly GoodsCategory[]): CategoryBranch[] {
  const sorted = rows.toSorted((a, b) => (a.item_type_position ?? 0) - (b.item_type_position ?? 0));
  const typeIds = new Set(rows.map((row) => row.item_type_id));
  const branchesOf = (parent: string | undefined): CategoryBranch[] =>
    sorted
      .filter(({ parent_id }) => (parent ? parent_id === parent : !parent_id || !typeIds.has(parent_id)))
      .map((record) => {
        const { item_type_id: id, item_type_name: name } = record;
        const children = branchesOf(id);
        return { id, name: serverName(name), children, record, ids: [id, ...children.flatMap(({ ids }) => ids)] };
      });
  return branchesOf(undefined);
}

/** Goods categories at the left of a list, with the number of picked lines in each. The first one is chosen at once. */
export const ChainGoodsLeftTree = ({
  onNodeSelect,
  selectedTypeDict = {},
  load = getChainGoodsCategoryList,
}: {
  onNodeSelect(ids: string[]): void;
  selectedTypeDict?: Readonly<Record<string, number>>;
  /** Where the categories come from; absent: from the server. */
  load?: () => Promise<ApiResult<GoodsCategory[]>>;
}) => (
  <LoadedColumn<CategoryBranch>
    load={async () => mapRows(await load(), categoryTree)}
    onChoose={({ ids }) => onNodeSelect(ids)}
    count={({ ids }) => ids.reduce((sum, id) => sum + (selectedTypeDict[id] ?? 0), 0)}
  />
);
