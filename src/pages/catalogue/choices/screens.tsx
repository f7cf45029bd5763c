import type { ProductCollection } from '@/components/pickers/membersApi';
import type { CatalogCategory, SaleChannelRecord } from '@/components/products/api';
import type { Brand } from '@/pages/brands';
import type { CornerMarkRow, Tag } from '../api';
import type { AdjustPriceKind, ProductUnitSet } from '../product';
import type { CateringProperty, CateringPropertyValue, ChosenProperty } from '../properties';
import { soon } from '@/components/soon';

/** A choice that the app itself offers. */
export interface Offered<K extends string = string> {
  name: string;
  key: K;
}
interface Chosen<T> {
  onChange: (list: T[]) => void;
}
export const PropductStatus = soon<{ productId?: string } & Chosen<Offered<'ACTIVE' | 'DRAFT' | 'ARCHIVED'>>>();
export const SourceChoose = soon<
  { show?: readonly string[]; data?: readonly SaleChannelRecord[] } & Chosen<SaleChannelRecord>
>();
export const ProductCollections = soon<{ data?: readonly ProductCollection[] } & Chosen<ProductCollection>>();
export const ProductCategory = soon<{
  /** The store whose own categories are meant. */
  location_id?: string;
  value?: string;
  onChange: (category: CatalogCategory) => void;
}>();
type Tags = { data?: readonly Tag[]; location_id?: string } & Chosen<Tag>;
export const ProductTag = soon<Tags>();
export const LocationProductTag = soon<Tags>();
export const ProductBrand = soon<Chosen<Pick<Brand, 'name'> & { id?: string }>>();
export const ProductCornerMark = soon<{
  product_corner_mark?: { corner_mark_id?: string } | null;
  title: string;
  corner_mark_mode?: 'PRODUCT' | 'PRODUCT_TYPE';
  onConfirm: (mark: CornerMarkRow) => void;
}>();
export interface Policy {
  key: 'inventory_policy' | 'platform_inventory_policy' | 'pos_inventory_policy';
  name: string;
  id: 'CONTINUE' | 'DENY';
}
export const ContinueSellShortage = soon<
  { policys: readonly Policy[] } & Chosen<{ id: Policy['key']; label: string }>
>();
interface Named {
  name: string;
}
type Options<T> = {
  options?: readonly T[];
  initValue?: readonly T[];
  name: string;
  multipleSelect?: boolean;
  maxLength?: number;
} & Chosen<T>;
export const SelecttikTokSelfCategoryProperties = soon<Options<Named & { id: string }>>();
export const ProductMetafield = soon<Options<Named>>();
export const PrepareUnit = soon<Chosen<Offered<'HOUR' | 'MINUTE'>>>();
export const AdjustPriceType = soon<Chosen<Offered<AdjustPriceKind>>>();
export const CostPriceRules = soon<Chosen<Offered<'PRODUCT_COST' | 'INVENTORY_LEVEL_COST'>>>();
export const EntryType = soon<{ data?: readonly Offered[]; pageTitle?: string } & Chosen<Offered>>();
export const MultipleType = soon<
  { data?: readonly Offered[]; value?: readonly Offered[]; pageTitle?: string } & Chosen<Offered>
>();

// Units.
export const PurchaseUnit = soon<{ data?: ProductUnitSet; onChange?: (units: ProductUnitSet) => void }>();
export const UnitType = soon<{ onChange: (type: 'EMPTY' | 'MULTI_UNIT' | 'AUXILIARY_UNIT') => void }>();
export { ChooseUnit } from './units';
export const AddUnit = soon<{ data?: readonly Named[]; onChange: (unit: Named) => void }>();
export const ChooseCommonlyUnit = soon<{ data: readonly Named[] } & Chosen<Named>>();

// Methods and add-ons of one product.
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
