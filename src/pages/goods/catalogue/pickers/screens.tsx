export {
  ProductBrand,
  ProductCategory,
  ProductCollections,
  ProductCornerMark,
  ProductTag,
  ProductTag as LocationProductTag,
  SourceChoose,
} from './classification';
export {
  ChooseProductProperty,
  ProductFeed,
  ProductMethod,
  ProductPropertySort,
  ProductPropertyValue,
} from './methodsAndAddOns';
export {
  AdjustPriceType,
  ChooseCommonlyUnit,
  ContinueSellShortage,
  CostPriceRules,
  EntryType,
  MultipleType,
  PrepareUnit,
  ProductMetafield,
  PropductStatus,
  SelecttikTokSelfCategoryProperties,
  UnitType,
} from './offered';
export { AddUnit, ChooseUnit, PurchaseUnit } from './units';
