// What stores sell: categories and products with their prices.
import { getProductVariantList } from '../src/components/pickers/catalogueApi';
import {
  getChainProductCategoryList,
  getChainProductTree,
  getProductListWithMode,
  type ProductCategory,
} from '../src/components/pickers/chainProducts';
import { times } from '../src/core/numbers';
import { on, pageOf } from './answer';
import { goodsPicture } from './goodsPictures';
import { categories, goods } from './seed';
import { listOf } from './stock';

const flat = categories.map(({ item_type_id: id, item_type_name: name, parent_id }, position) => ({
  id,
  name,
  parent_id: parent_id || null,
  position,
}));
const below = (parent: string | null): ProductCategory[] =>
  flat
    .filter(({ parent_id }) => parent_id === parent)
    .map((one) => ({ ...one, level: parent ? 2 : 1, child_product_type_list: below(one.id) }));
on(getChainProductTree, () => below(null));
on(getChainProductCategoryList, () => flat);

const within = (ids: readonly string[]) =>
  goods.filter(({ type }) => {
    const parent = flat.find(({ id }) => id === type)?.parent_id ?? '';
    return !ids.length || ids.includes(type) || ids.includes(parent);
  });
on(getProductListWithMode, (query) =>
  pageOf(
    { ...query, search: query.query_name },
    within(listOf(query.product_type_id_list)).map(({ id, name }) => ({ id, title: name })),
    ({ title }) => title,
  ),
);
on(getProductVariantList, (query) =>
  pageOf(
    { ...query, search: query.query_name },
    within(listOf(query.product_type_id_list)).map(({ id, name, spec, cost }) => ({
      product_id: id,
      product_variant_id: id,
      product_title: name,
      product_variant_title: spec,
      product_image: goodsPicture(id),
      price: times(cost, 1.4, 2),
    })),
    ({ product_title }) => product_title,
  ),
);
