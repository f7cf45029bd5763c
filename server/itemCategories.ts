// The chain's item categories, and which goods are in them.
import { formatDate, MOMENT } from '../src/core/dates/dates';
import { getChainGoodsCategoryList, type GoodsCategory } from '../src/machines/pickers/chainProducts';
import {
  deleteCategory,
  editCategory,
  moveCategory,
  type NewCategory,
  saveCategory,
  sortCategory,
} from '../src/pages/goods/item-categories/api';
import { listOf, on, refuse, textOf } from './core/router';
import { catalogue, goods } from './core/stock';
import { records } from './core/world';
import { categories as seeded } from './seed/goods';

const LEVELS = 3;
interface Category extends GoodsCategory {
  parent_id: string;
  item_type_position: number;
}
const categories = records(() => ({
  made: 0,
  all: new Map(
    seeded.map((category): [string, Category] => [
      category.item_type_id,
      { ...category, item_type_code: category.item_type_id },
    ]),
  ),
}));
export const categoryOf = (id: string): Category | undefined => categories().all.get(id);
const findCategory = (id: unknown): Category => categoryOf(textOf(id)) ?? refuse('分类不存在，可能已被删除');
const childrenOf = (parent: string): Category[] =>
  [...categories().all.values()]
    .filter(({ parent_id }) => parent_id === parent)
    .toSorted((a, b) => a.item_type_position - b.item_type_position);
const withDescendants = (category: Category): Category[] => [
  category,
  ...childrenOf(category.item_type_id).flatMap(withDescendants),
];
export const allCategories = (): Category[] => childrenOf('').flatMap(withDescendants);
/** Whether a category is another one or lies in it; "" has them all. */
export const isWithin = (id: string, root: string): boolean =>
  !root || id === root || (id !== '' && isWithin(categoryOf(id)?.parent_id ?? '', root));
const height = (id: string): number => 1 + Math.max(0, ...childrenOf(id).map((one) => height(one.item_type_id)));
const depth = (id: string): number => (id ? 1 + depth(findCategory(id).parent_id) : 0);

on(getChainGoodsCategoryList, () => {
  const counts = new Map<string, number>();
  for (const { type, deleted } of catalogue()) if (!deleted) counts.set(type, (counts.get(type) ?? 0) + 1);
  return allCategories().map((category) => ({
    ...category,
    merchant_id: '1001',
    item_count: counts.get(category.item_type_id) ?? 0,
  }));
});

/** Puts the goods of a category into another, or into itself under its new name. */
const moveItems = (type: string, { item_type_id, item_type_name }: Category): void => {
  for (const item of catalogue().filter((other) => other.type === type))
    goods().set(item.id, {
      ...item,
      type: item_type_id,
      typeName: item_type_name,
      updated_at: formatDate(new Date(), MOMENT),
    });
};
const validated = (body: Partial<NewCategory>, id = '') => {
  const name = textOf(body.item_type_name).trim() || refuse('请填写分类名称');
  const parent = textOf(body.parent_id);
  if (childrenOf(parent).some((category) => category.item_type_name === name && category.item_type_id !== id))
    refuse('分类名称已存在');
  if (parent && id && withDescendants(findCategory(id)).some((one) => one.item_type_id === parent))
    refuse('不能移到自己的子分类下');
  if (depth(parent) + (id ? height(id) : 1) > LEVELS) refuse(`分类最多 ${LEVELS} 级`);
  return { ...body, item_type_name: name, parent_id: parent };
};
const nextPosition = (parent: string): number => (childrenOf(parent).at(-1)?.item_type_position ?? -1) + 1;
on(saveCategory, (body) => {
  const category = validated(body);
  const item_type_id = `c${1000 + (categories().made += 1)}`;
  const position = nextPosition(category.parent_id);
  categories().all.set(item_type_id, {
    ...category,
    item_type_id,
    item_type_code: item_type_id,
    item_type_position: position,
  });
  return { item_type_id };
});
on(editCategory, (body) => {
  const previous = findCategory(body.item_type_id);
  const next = validated(body, previous.item_type_id);
  const isMoved = next.parent_id !== previous.parent_id;
  const updated = {
    ...previous,
    ...next,
    item_type_position: isMoved ? nextPosition(next.parent_id) : previous.item_type_position,
  };
  categories().all.set(previous.item_type_id, updated);
  if (updated.item_type_name !== previous.item_type_name) moveItems(updated.item_type_id, updated);
});
on(deleteCategory, ({ item_type_id }) => {
  findCategory(item_type_id);
  if (catalogue().some(({ type, deleted }) => type === item_type_id && !deleted)) refuse('该分类下还有物品，不能删除');
  for (const category of childrenOf(item_type_id))
    categories().all.set(category.item_type_id, {
      ...category,
      parent_id: '',
      item_type_position: nextPosition(''),
    });
  categories().all.delete(item_type_id);
});
on(moveCategory, ({ item_type_id, new_item_type_id }) =>
  moveItems(findCategory(item_type_id).item_type_id, findCategory(new_item_type_id)),
);
on(sortCategory, ({ item_type_id_list }) => {
  const sorted = listOf(item_type_id_list).map(findCategory);
  const parent = sorted[0]?.parent_id ?? refuse('请选择分类');
  if (sorted.some(({ parent_id }) => parent_id !== parent)) refuse('只能调整同一级分类的顺序');
  const rest = childrenOf(parent).filter((one) => !sorted.includes(one));
  [...sorted, ...rest].forEach((one, at) => void (one.item_type_position = at));
});
