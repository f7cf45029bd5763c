import type { CatalogCategory } from '@/components/products/api';
import { type CategoryTreeNode, treeData } from '@/components/products/find';
import { success } from '@/core/server/http';
import { pickOne } from '@/machines/pickers/choicePage';

interface Offered {
  allValues?: readonly CatalogCategory[];
}
const Categories = pickOne<CategoryTreeNode, CatalogCategory, Offered>({
  title: 'select_category',
  load: async ({ allValues = [] }) => success({ data: treeData(allValues) }), // a reload of the page has none
  text: ({ name }) => name,
  give: ({ record }) => record,
  id: ({ id }) => id,
  children: ({ children }) => children,
  parents: 'alone',
  search: 'here',
  hint: 'search_category_name',
});
interface Props extends Offered {
  title?: string;
  /** The one chosen so far. */
  currentValue?: string;
  onChange: (row: CatalogCategory) => void;
}
/** One of the given categories. */
export const CategoryParent = ({ currentValue, onChange, ...offered }: Props) => (
  <Categories {...offered} marked={currentValue} onComplete={onChange} />
);
