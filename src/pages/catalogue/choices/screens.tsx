import type { ProductUnitSet } from '../product';
import type { CateringProperty, CateringPropertyValue, ChosenProperty } from '../properties';
import { soon } from '@/components/soon';

export {
  ProductBrand,
  ProductCategory,
  ProductCollections,
  ProductCornerMark,
  ProductTag,
  ProductTag as LocationProductTag,
  SourceChoose,
} from './filing';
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
export { ChooseUnit } from './units';
export const PurchaseUnit = soon<{ data?: ProductUnitSet; onChange?: (units: ProductUnitSet) => void }>();
export const AddUnit = soon<{ data?: readonly { name: string }[]; onChange: (unit: { name: string }) => void }>();

// Methods and add-ons of one product.
interface Chosen<T> {
  onChange: (list: T[]) => void;
}
type Taken = { data?: readonly ChosenProperty[]; location_id?: string } & Chosen<ChosenProperty>;
export const ProductMethod = soon<Taken>();
export const ProductFeed = soon<Taken>();
export const ChooseProductProperty = soon<
  {
    type: '做法' | '加料';
    data: readonly (CateringProperty & { isHide?: boolean })[];
    defaultData: readonly ChosenProperty[];
  } & Chosen<ChosenProperty>
>();
export const ProductPropertyValue = soon<{
  property: CateringProperty;
  data?: readonly CateringPropertyValue[];
  onChange: (values: CateringPropertyValue[], id: string) => void;
}>();
export const ProductPropertySort = soon<{ data: readonly ChosenProperty[] } & Chosen<ChosenProperty>>();
