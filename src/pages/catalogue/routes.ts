// Products and kits, the chain's and the stores'. Each folder has its screens.
import type { PermissionFlag } from '@/core/rights/permission';

const categories = () => import('./categories/screens');
const library = () => import('./library/screens');
const lists = () => import('./lists/screens');
const order = () => import('./lists/ProductOrder');
const choices = () => import('./choices/screens');
const form = () => import('./form/screens');
const variants = () => import('./variants/screens');
const pictures = () => import('./pictures/screens');
const kits = () => import('./kits/screens');
const batch = () => import('./batch/screens');
const platforms = () => import('./platforms/screens');
export const catalogueRoutes = {
  category: () => categories().then((all) => all.CategoryManage),
  sortCategory: () => categories().then((all) => all.CategorySort),
  parentCategory: () => categories().then((all) => all.CategoryParent),
  addAndEditCategory: () => categories().then((all) => all.AddAndEditCategory),

  methodManager: () => library().then((all) => all.MethodManager),
  methodDetail: () => library().then((all) => all.MethodDetail),
  feedManager: () => library().then((all) => all.FeedManager),
  feedDetail: () => library().then((all) => all.FeedDetail),
  attributeValueSort: () => library().then((all) => all.AttributeValueSort),
  attribute_attachment: () => library().then((all) => all.AttributeAttachment),

  productManage: () => lists().then((all) => all.ProductManage),
  productManageSearch: () => lists().then((all) => all.ProductManageSearch),
  productSortPage: () => order().then((all) => all.ProductSortPage),
  locationProductManage: () => lists().then((all) => all.LocationProductManage),
  productLocationSearch: () => lists().then((all) => all.AddInternalApplyProductSearch),
  kitManage: () => lists().then((all) => all.KitManage),
  kitSearch: () => lists().then((all) => all.KitSearch),
  kitSortPage: () => order().then((all) => all.KitSortPage),
  locationKitManage: () => lists().then((all) => all.LocationKitManage),
  locationKitSearch: () => lists().then((all) => all.LocationKitSearch),

  productStatus: () => choices().then((all) => all.PropductStatus),
  saleChannel: () => choices().then((all) => all.SourceChoose),
  productCollections: () => choices().then((all) => all.ProductCollections),
  productCategoryChoose: () => choices().then((all) => all.ProductCategory),
  productTag: () => choices().then((all) => all.ProductTag),
  locationProductTag: () => choices().then((all) => all.LocationProductTag),
  productBrand: () => choices().then((all) => all.ProductBrand),
  productCornerMark: () => choices().then((all) => all.ProductCornerMark),
  continueSellShortage: () => choices().then((all) => all.ContinueSellShortage),
  selecttikTokSelfCategoryProperties: () => choices().then((all) => all.SelecttikTokSelfCategoryProperties),
  productMetafield: () => choices().then((all) => all.ProductMetafield),
  prepareUnit: () => choices().then((all) => all.PrepareUnit),
  adjustPriceType: () => choices().then((all) => all.AdjustPriceType),
  costPriceRules: () => choices().then((all) => all.CostPriceRules),
  entryType: () => choices().then((all) => all.EntryType),
  multipleType: () => choices().then((all) => all.MultipleType),
  purchaseUnit: () => choices().then((all) => all.PurchaseUnit),
  unitType: () => choices().then((all) => all.UnitType),
  chooseUnit: () => choices().then((all) => all.ChooseUnit),
  addUnit: () => choices().then((all) => all.AddUnit),
  chooseCommonlyUnit: () => choices().then((all) => all.ChooseCommonlyUnit),
  productMethod: () => choices().then((all) => all.ProductMethod),
  productFeed: () => choices().then((all) => all.ProductFeed),
  chooseProductProperty: () => choices().then((all) => all.ChooseProductProperty),
  productPropertyValue: () => choices().then((all) => all.ProductPropertyValue),
  productPropertySort: () => choices().then((all) => all.ProductPropertySort),

  createProduct: () => form().then((all) => all.CreateProduct),
  locationCreateProduct: () => form().then((all) => all.LocationCreateProduct),
  createKit: () => form().then((all) => all.CreateKit),
  createLocationKit: () => form().then((all) => all.CreateLocationKit),

  productOptionEdit: () => variants().then((all) => all.ProductOptionEdit),
  productVariantEdit: () => variants().then((all) => all.ProductVariantEdit),
  productOptionSort: () => variants().then((all) => all.SortList),
  multiBarCode: () => variants().then((all) => all.MultiBarCode),
  richTextHtml: () => pictures().then((all) => all.RichTextHtml),

  kitGroup: () => kits().then((all) => all.KitGroup),
  locationKitGroup: () => kits().then((all) => all.KitGroup),
  kitGroupSort: () => kits().then((all) => all.KitGroupSort),
  locationKitGroupSort: () => kits().then((all) => all.KitGroupSort),
  addKitGroupProducts: () => kits().then((all) => all.ProductSelect),
  addLocationKitGroupProducts: () => kits().then((all) => all.ProductSelect),
  productSearch: () => kits().then((all) => all.ProductSearch),
  locationKitProductSearch: () => kits().then((all) => all.ProductSearch),

  productBatchOperationPage: () => batch().then((all) => all.BatchOperation),
  productBatchSelectProducts: () => batch().then((all) => all.BatchProductList),
  productBatchOperationDetail: () => batch().then((all) => all.ProductBatchOperationDetail),
  kitBatchOperationPage: () => batch().then((all) => all.KitBatchOperation),
  kitBatchSelectProducts: () => batch().then((all) => all.KitBatchProductList),
  kitBatchOperationDetail: () => batch().then((all) => all.KitBatchOperationDetail),

  settingTiktokCategoryAttributes: () => platforms().then((all) => all.SettingTiktokCategoryAttributes),
  adduseRules: () => platforms().then((all) => all.AdduseRules),
  addPurchaseRestrictionRule: () => platforms().then((all) => all.AddPurchaseRestrictionRule),
} as const;
export type CatalogueRoutes = typeof catalogueRoutes;
/** What each page asks for that has an entry in the menu, or stands behind one. */
export const catalogueRights: Partial<Record<keyof CatalogueRoutes, PermissionFlag>> = {
  category: 'productTypeReadEnable',
  sortCategory: 'productTypeReadEnable',
  addAndEditCategory: 'productTypeReadEnable',
  methodManager: 'productOptionMethodReadEnable',
  methodDetail: 'productOptionMethodReadEnable',
  feedManager: 'productOptionAddReadEnable',
  feedDetail: 'productOptionAddReadEnable',
  productManage: 'productReadEnable',
  productManageSearch: 'productReadEnable',
  createProduct: 'productReadEnable',
  productBatchOperationPage: 'productReadEnable',
  productBatchSelectProducts: 'productReadEnable',
  productBatchOperationDetail: 'productReadEnable',
  locationProductManage: 'locationProductReadEnable',
  productLocationSearch: 'locationProductReadEnable',
  locationCreateProduct: 'locationProductReadEnable',
  kitManage: 'productKitReadEnable',
  kitSearch: 'productKitReadEnable',
  createKit: 'productKitReadEnable',
  kitBatchOperationPage: 'productKitReadEnable',
  kitBatchSelectProducts: 'productKitReadEnable',
  kitBatchOperationDetail: 'productKitReadEnable',
  locationKitManage: 'locationKitProductReadEnable',
  locationKitSearch: 'locationKitProductReadEnable',
  createLocationKit: 'locationKitProductReadEnable',
};
