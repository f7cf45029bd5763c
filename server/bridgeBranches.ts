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
import { type BridgeBranch, branches, branchNumbered, centre, priceOf, stockOf, warehousesOf } from './core/bridge';
import { listOf, on, pageOf, textOf } from './core/router';
import { catalogue, type StockedGoods } from './core/stock';
import { locations } from './seed/chain';
import { categories } from './seed/goods';

const toAnswer = ({ branch_num, branch_name, branch_code, branch_rdc }: BridgeBranch): VeskoBranch => ({
  branch_num,
  branch_name,
  branch_code,
  branch_rdc,
});
/** It supplies all branches. */
const center_branch = centre ? toAnswer(centre) : null;
on(getAllBranches, (query) => pageOf(query, branches.map(toAnswer), ({ branch_name }) => branch_name));
on(getIxoBranchByLocationId, ({ location_id, query_center_is }) => {
  // The headquarters work with the branch of their centre.
  const isHead = locations.some(({ id, headquarters }) => headquarters && id === location_id);
  const branch = isHead ? centre : branches.find(({ location }) => location === location_id);
  return branch ? { ...toAnswer(branch), ...(textOf(query_center_is) === 'true' && { center_branch }) } : null;
});
on(getCenterByBranch, ({ branch_num }) => (branchNumbered(branch_num) ? center_branch : null));
on(getSubBranchList, ({ center_branch_num }) =>
  center_branch_num === centre?.branch_num ? branches.map(toAnswer) : [],
);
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
const itemOf = (item: StockedGoods): VeskoItem => ({
  item_num: item.id,
  item_name: item.name,
  item_code: item.code,
  item_barcode: item.barcode,
  item_spec: item.spec,
  store_item_pinyin: '',
  item_category_code: item.type,
  item_unit: item.base,
  item_transfer_unit: item.unit,
  item_transfer_rate: item.rate,
  item_regular_price: priceOf(item),
  ...(item.piece && { item_assist_unit: item.piece, item_assist_rate: item.weight }),
  item_transfer_price: priceOf(item),
});
on(getProductList, ({ item_category_code = '', item_nums, keyword, ...page }) => {
  const childCodes = categories
    .filter(({ parent_id }) => parent_id === item_category_code)
    .map((one) => one.item_type_id);
  const nums = listOf(item_nums);
  const items = catalogue().filter(
    (item) =>
      !item.deleted &&
      (!item_category_code || item.type === item_category_code || childCodes.includes(item.type)) &&
      (!nums.length || nums.includes(item.id)) &&
      (!keyword || [item.name, item.code, item.barcode].some((text) => text.includes(keyword))),
  );
  return pageOf(page, items).map(itemOf);
});
on(getVeskoAssistConfig, () => ({ enable_assist_unit_as_use_unit: false }));
on(getIxoInventoryList, ({ branch_num, item_nums, storehouse_num }) =>
  listOf(item_nums).map((item) => ({ inventory_amount: stockOf(branch_num, item, storehouse_num) })),
);
on(locationInventory, ({ branch_num, item_nums }) =>
  listOf(item_nums).map((item_num) => ({ item_num, inventory_amount: stockOf(branch_num, item_num) })),
);
