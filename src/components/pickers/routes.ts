const stores = () => import('./stores');
const headers = () => import('./headers');
const categories = () => import('./categories');
const members = () => import('./members');
const variants = () => import('./variants/screens');
/** Choice pages that many features open. */
export const pickerRoutes = {
  addReceiveOrderChainBranch: () => stores().then((all) => all.ChainBranch),
  selectSingleLocation: () => stores().then((all) => all.SelectSingleLocation),
  selectMultipleLocations: () => stores().then((all) => all.SelectMultipleLocations),
  productAnalysisLocationChoose: () => stores().then((all) => all.ChooseBranch),
  chooseNormalLocation: () => stores().then((all) => all.ChooseNormalLocation),
  chooseInLocation: () => stores().then((all) => all.ChooseInLocation),
  chooseWarehouse: () => headers().then((all) => all.ChooseWarehouse),
  chooseMultiWarehouse: () => headers().then((all) => all.ChooseMultiWarehouse),
  chainStaffChoose: () => headers().then((all) => all.ChainStaffChoose),
  chainStaffMultChoose: () => headers().then((all) => all.ChainStaffMultChoose),
  chainReasonChoose: () => headers().then((all) => all.ChainReasonChoose),
  chainReasonMulpChoose: () => headers().then((all) => all.ChainReasonMulpChoose),
  supplierSingleChoose: () => headers().then((all) => all.SupplierSingleChoose),
  supplierMultipleChoose: () => headers().then((all) => all.SupplierMultipleChoose),
  chooseGoodsCategories: () => headers().then((all) => all.ChooseGoodsCategories),
  selectMultipleProductCategories: () => categories().then((all) => all.SelectMultipleProductCategories),
  selectMultipleProducts: () => categories().then((all) => all.SelectMultipleProducts),
  selectMultipleCustomLevels: () => categories().then((all) => all.SelectMultipleCustomerLevels),
  stockSelectProductVariant: () => variants().then((all) => all.StockProductVariantSelect),
  stockSearchProductVariant: () => variants().then((all) => all.StockProductVariantSearch),
  selectProductVariants: () => variants().then((all) => all.SelectProductVariants),
  searchProductVariants: () => variants().then((all) => all.SearchProductVariants),
  selectLocation: () => members().then((all) => all.LocationSelect),
  selectProductCollection: () => members().then((all) => all.ProductCollectionSelect),
  selectCustomer: () => members().then((all) => all.CustomerSelect),
  selectCustomerLevel: () => members().then((all) => all.CustomerLevelSelect),
  selectCustomerTag: () => members().then((all) => all.CustomerTagSelect),
} as const;
export type PickerRoutes = typeof pickerRoutes;
