import { routesOf } from '@/core/routes';
const stores = () => import('./stores');
const headers = () => import('./staffAndWarehouses');
const categories = () => import('./categories');
const members = () => import('./members');
const branches = () => import('./branches');
const variants = () => import('./variants/screens');
/** Choice pages that many features open. */
export const pickerRoutes = routesOf('opener', {
  addReceiveOrderChainBranch: () => stores().then((all) => all.ChainBranch),
  addProductOrderChainBranch: () => stores().then((all) => all.ChainBranch),
  addReturnOrderChainBranch: () => stores().then((all) => all.ChainBranch),
  selectSingleLocation: () => stores().then((all) => all.SelectSingleLocation),
  selectMultipleLocations: () => stores().then((all) => all.SelectMultipleLocations),
  productAnalysisLocationChoose: () => stores().then((all) => all.ChooseBranch),
  chooseNormalLocation: () => stores().then((all) => all.ChooseNormalLocation),
  chooseInLocation: () => stores().then((all) => all.ChooseInLocation),
  filterProductOrderBranch: () => stores().then((all) => all.FilterProductOrderBranch),
  chooseWarehouse: () => headers().then((all) => all.ChooseWarehouse),
  chooseMultiWarehouse: () => headers().then((all) => all.ChooseMultiWarehouse),
  selectMultipleStoreHouseParams: () => headers().then((all) => all.SelectMultipleStorehouse),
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
  selectProductVariant: () => variants().then((all) => all.SelectProductVariant),
  selectProductVariants: () => variants().then((all) => all.SelectProductVariants),
  searchProductVariants: () => variants().then((all) => all.SearchProductVariants),
  selectLocation: () => members().then((all) => all.LocationSelect),
  selectProductCollection: () => members().then((all) => all.ProductCollectionSelect),
  selectCustomer: () => members().then((all) => all.CustomerSelect),
  selectCustomerLevel: () => members().then((all) => all.CustomerLevelSelect),
  selectMultiplePayMethod: () => members().then((all) => all.SelectMultiplePayMethod),
  selectCustomerTag: () => members().then((all) => all.CustomerTagSelect),
  'common/selectSingleLocation': () => branches().then((all) => all.SelectSingleBranch),
  'common/selectSingleSubLocation': () => branches().then((all) => all.SelectSingleSubBranch),
});
export type PickerRoutes = typeof pickerRoutes;

declare module '@/core/routes' {
  interface Routes extends PickerRoutes {}
}
