// The partner system's basics: branches with their centres and warehouses, goods and what there is of them.
import {
  getAllBranches,
  getCenterByBranch,
  getIxoBranchByLocationId,
  getProductCategories,
  getProductList,
  getStorehouses,
  getSubBranchList,
  getVeskoAssistConfig,
  locationInventory,
  type VeskoBranch,
  type VeskoItem,
} from '../src/core/api/vesko';
import { getIxoInventoryList } from '../src/pages/stock/bridge/lineApi';
import { listOf, on, pageOf, textOf } from './core/answer';
import { type Branch, branches, branchNumbered, centre, priceOf, warehousesOf, stockOf } from './core/bridge';
import { scenario } from './core/scenario';
import { catalogue, type Goods } from './core/stock';
import { locations } from './seed/chain';
import { categories } from './seed/goods';

const told = ({ branch_num, branch_name, branch_code, branch_rdc }: Branch): VeskoBranch => ({
  branch_num,
  branch_name,
  branch_code,
  branch_rdc,
});
const centreOf = ({ location }: Branch): VeskoBranch | null =>
  centre && !scenario().centreless.includes(location) ? told(centre) : null;
on(getAllBranches, (query) => pageOf(query, branches.map(told), ({ branch_name }) => branch_name));
on(getIxoBranchByLocationId, ({ location_id, query_center_is }) => {
  // The headquarters work with the branch of their centre.
  const isHead = locations.some(({ id, headquarters }) => headquarters && id === location_id);
  const own = isHead ? centre : branches.find(({ location }) => location === location_id);
  if (!own || scenario().branchless.includes(own.location)) return null;
  return { ...told(own), ...(textOf(query_center_is) === 'true' && { center_branch: centreOf(own) }) };
});
on(getCenterByBranch, ({ branch_num }) => {
  const branch = branchNumbered(branch_num);
  return branch ? centreOf(branch) : null;
});
on(getSubBranchList, ({ center_branch_num }) => (center_branch_num === centre?.branch_num ? branches.map(told) : []));
on(getStorehouses, ({ branch_num }) =>
  warehousesOf(branch_num).map(({ storehouse_num, storehouse_name }) => ({ storehouse_num, storehouse_name })),
);

on(getProductCategories, () =>
  categories.map(({ item_type_id, item_type_name, parent_id }) => ({
    category_code: item_type_id,
    category_name: item_type_name,
    parent_code: parent_id,
  })),
);
const itemOf = (one: Goods): VeskoItem => ({
  item_num: one.id,
  item_name: one.name,
  item_code: one.code,
  item_barcode: one.barcode,
  item_spec: one.spec,
  store_item_pinyin: '',
  item_category_code: one.type,
  item_unit: one.base,
  item_transfer_unit: one.unit,
  item_transfer_rate: one.rate,
  item_regular_price: priceOf(one),
  ...(one.piece && { item_assist_unit: one.piece, item_assist_rate: one.weight }),
  item_transfer_price: priceOf(one),
});
on(getProductList, ({ item_category_code = '', item_nums, keyword, ...page }) => {
  const below = categories.filter(({ parent_id }) => parent_id === item_category_code).map((one) => one.item_type_id);
  const nums = listOf(item_nums);
  const found = catalogue().filter(
    (one) =>
      !one.deleted &&
      (!item_category_code || one.type === item_category_code || below.includes(one.type)) &&
      (!nums.length || nums.includes(one.id)) &&
      (!keyword || [one.name, one.code, one.barcode].some((text) => text.includes(keyword))),
  );
  return pageOf(page, found).map(itemOf);
});
on(getVeskoAssistConfig, () => ({ enable_assist_unit_as_use_unit: false }));
on(getIxoInventoryList, ({ branch_num, item_nums, storehouse_num }) =>
  listOf(item_nums).map((item) => ({ inventory_amount: stockOf(branch_num, item, storehouse_num) })),
);
on(locationInventory, ({ branch_num, item_nums }) =>
  listOf(item_nums).map((item_num) => ({ item_num, inventory_amount: stockOf(branch_num, item_num) })),
);
