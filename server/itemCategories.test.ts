import { getChainGoodsCategoryList, getProductVariantsList } from '../src/machines/pickers/chainProducts';
import {
  deleteCategory,
  editCategory,
  moveCategory,
  saveCategory,
  sortCategory,
} from '../src/pages/goods/item-categories/api';
import { dataOf, serve, signIn } from './core/testServer';

serve();

const categoryNamed = async (name: string) =>
  (await dataOf(getChainGoodsCategoryList())).find((one) => one.item_type_name === name) ?? fail(name);
const childrenOf = async (parent: string) =>
  (await dataOf(getChainGoodsCategoryList()))
    .filter(({ parent_id }) => parent_id === parent)
    .map(({ item_type_name }) => item_type_name);
const goodsIn = async (type: string) =>
  (await dataOf(getProductVariantsList({ item_type_id_list: [type] }))).map(({ product_variant_psi: psi }) => [
    psi.title,
    psi.item_type_name,
  ]);
const fail = (name: string): never => {
  throw new Error(`no ${name}`);
};

test('goods follow their category; one that holds some stays, and so do the orders of other levels', async () => {
  await signIn('13800000001');
  await dataOf(saveCategory({ item_type_name: '菌菇', parent_id: 'c1' }));
  const mushrooms = await categoryNamed('菌菇');
  const refused = async (call: ReturnType<typeof saveCategory>) => (await call).fail().errors;
  expect(await refused(deleteCategory({ item_type_id: 'c13' }))).toContain('物品');
  await dataOf(moveCategory({ item_type_id: 'c13', new_item_type_id: mushrooms.item_type_id }));
  await dataOf(deleteCategory({ item_type_id: 'c13' }));
  await dataOf(editCategory({ ...mushrooms, item_type_name: '菌菇水果' }));
  expect(await goodsIn(mushrooms.item_type_id)).toEqual([['新西兰金奇异果', '菌菇水果']]);

  await dataOf(saveCategory({ item_type_name: '香菇', parent_id: mushrooms.item_type_id }));
  const { item_type_id: deepest } = await categoryNamed('香菇');
  expect(await refused(saveCategory({ item_type_name: '干香菇', parent_id: deepest }))).toContain('级');
  expect(await refused(editCategory({ ...mushrooms, parent_id: deepest }))).toContain('子分类');

  const others = await childrenOf('c2');
  await dataOf(sortCategory({ item_type_id_list: [mushrooms.item_type_id, 'c12'] }));
  expect(await childrenOf('c1')).toEqual(['菌菇水果', '茄果瓜类', '叶菜类']);
  expect(await childrenOf('c2')).toEqual(others);
  expect(await refused(sortCategory({ item_type_id_list: ['c11', 'c21'] }))).toContain('同一级');
  expect((await categoryNamed('蔬菜水果')).item_count).toBe(0); // all of its goods are in its subcategories
  await dataOf(deleteCategory({ item_type_id: 'c1' }));
  expect((await childrenOf('')).slice(-3)).toEqual(['菌菇水果', '茄果瓜类', '叶菜类']);
});
