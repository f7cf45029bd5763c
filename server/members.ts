// Members, their levels and tags, collections of goods, and the stores that a campaign may be for.
import {
  getAllVoucherMethods,
  getCustomerLevelList,
  getCustomerList,
  getCustomerTagList,
  getProductCollectionList,
  saveCustomerTagList,
} from '../src/machines/pickers/membersApi';
import { on, pageOf, refuse } from './core/router';
import { records } from './core/world';
import { customers } from './seed/customers';

const GROWTH = { 非会员: 0, 普通会员: 0, 银卡会员: 500, 金卡会员: 1500, 钻石会员: 4000 };
/** The first is for those who are none yet. */
export const levels = Object.entries(GROWTH).map(([level_name, growth_value], at) => ({
  id: `l${at}`,
  level_num: at || -1,
  level_name,
  growth_value,
  active_is: true,
}));
const tags = records(() =>
  ['高频购买', '沉睡客户', '生鲜偏好', '企业客户'].map((name, at) => ({
    id: `t${at + 1}`,
    name,
    customer_tag_type: 'MANUAL_TAG',
  })),
);
const collections = [
  { id: 'k1', title: '当季水果', categories: ['进口水果'] },
  { id: 'k2', title: '早餐组合', categories: ['乳品烘焙', '蛋品'] },
  { id: 'k3', title: '火锅专区', categories: ['猪肉', '水产海鲜', '叶菜类'] },
];
/** Which of them hold the goods of these categories. */
export const collectionsOf = (categories: readonly string[]): string[] =>
  collections.filter((one) => one.categories.some((name) => categories.includes(name))).map(({ id }) => id);

const withIds = (names: readonly string[], letter: string) =>
  names.map((name, at) => ({ id: letter + (at + 1), name }));
const vouchers = withIds(['美团团购券', '抖音团购券', '快手团购券', '口碑券'], 'v');
on(getAllVoucherMethods, () => vouchers);
on(getCustomerList, (query) =>
  pageOf({ ...query, search: query.query_name }, customers, ({ name, phone }) => name + phone),
);
on(getCustomerLevelList, () => levels);
on(getCustomerTagList, ({ customer_tag_type: type, ...query }) => {
  const matches = tags().filter((one) => !type || one.customer_tag_type === type);
  return pageOf({ ...query, search: query.name }, matches, ({ name }) => name);
});
on(saveCustomerTagList, ({ name: typed, customer_tag_type }) => {
  const name = typed.trim();
  if (!name) refuse('请输入标签名称');
  if (tags().some((one) => one.name === name)) refuse('标签已存在');
  const tag = { id: `t${tags().length + 1}`, name, customer_tag_type };
  tags().push(tag);
  return tag;
});
on(getProductCollectionList, (query) =>
  pageOf(
    { ...query, search: query.query_name },
    collections.map(({ id, title }) => ({ id, title })),
    ({ title }) => title,
  ),
);
