import type { CatalogCategory } from '@/components/products/api';
import { type CategoryTreeNode, treeData } from '@/components/products/find';
import { success } from '@/core/server/http';
import { pickOne } from '@/machines/pickers/choicePage';

interface Choices {
  allValues?: readonly CatalogCategory[];
}
const Categories = pickOne<CategoryTreeNode, CatalogCategory, Choices>({
  title: 'select_category',
  load: async ({ allValues = [] }) => success({ data: treeData(allValues) }), // a reload of the page has none
  text: ({ name }) => name,
  toChoice: ({ record }) => record,
  id: ({ id }) => id,
  children: ({ children }) => children,
  parentTicks: 'independent',
  searchedBy: 'client',
  searchPlaceholder: 'search_category_name',
});
interface Props extends Choices {
  title?: string;
  /** The one chosen so far. */
  currentValue?: string;
  onChange: (row: CatalogCategory) => void;
}
/** One of the given categories. */
export const CategoryParent = ({ currentValue, onChange, ...choices }: Props) => (
  <Categories {...choices} markedId={currentValue} onComplete={onChange} />
);
