export { SettingTiktokCategoryAttributes } from './attributes';
export { AdduseRules, AddPurchaseRestrictionRule } from './rules';
export type { PurchaseLimit, TiktokData, UseRule } from './groupBuy';
