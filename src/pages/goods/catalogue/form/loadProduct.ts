// Everything that the form has to know before anybody may write in it.
import { type CatalogCategory, getAllCategorys } from '@/components/products/api';
import { readPayMonentSetts, showNew } from '@/core/api/system';
import { allRows, type ApiResult, dataIn, isUndecided, mapData, mapRows, rowsIn, success } from '@/core/server/http';
import { loadInitials } from '@/core/texts/initials';
import { readArchivesSettingV2 } from '@/machines/pickers/catalogueApi';
import { getProductCollectionList } from '@/machines/pickers/membersApi';
import { readGeneralConfig } from '@/machines/selling/api';
import {
  findByOwnerId,
  getMetafieldsList,
  getProductDetail,
  getSaleChannels,
  readAllProperties,
  readEbCategoryProperties,
  readElCategorieyProperties,
  readProductLevelPrices,
  readTiktokCategoryProperties,
} from '../api';
import { type CustomField, customFieldsOf } from '../customFields';
import { copyProduct, editableProductOf, withNumbers } from '../editableProduct';
import { emptyChoice, type PlatformData, type PlatformProperty } from '../platforms';
import type { ProductKind } from '../productKinds';
import type { CateringProperty, PropertyType } from '../properties';
import {
  newWrittenProduct,
  type PlatformRequirements,
  type ProductContext,
  type WrittenProduct,
} from './writtenProduct';

export interface ProductFormParams {
  productId?: string;
  /** A new product starts as a copy of this one. */
  copyId?: string;
  adjust_price_type?: string;
  location_id?: string;
  /** The category whose list was open: a new product begins in it. */
  category?: string;
}

const PAGE_SIZE = 100;
/** The library of methods, or of add-ons. */
export const readLibrary = (type: PropertyType, location_id?: string): Promise<ApiResult<CateringProperty[]>> =>
  allRows(
    (page) =>
      readAllProperties({
        ...page,
        property_type_list: type,
        sort_order: 'PROPERTY_POSITION_ASC',
        location_id,
      }),
    PAGE_SIZE,
  );

/** The product's values in the custom fields; where it has none, the merchant's default. */
const customValuesOf = (
  fields: readonly CustomField[],
  storedFields: readonly CustomField[],
): WrittenProduct['customValues'] =>
  Object.fromEntries(
    customFieldsOf(fields, storedFields).map(({ metafield_id = '', value }) => [metafield_id, value ?? '']),
  );

/** The product with its prices and its values in the custom fields. */
const readStoredParts = (id: string, location_id: string | undefined) =>
  Promise.all([
    getProductDetail({ id, location_id }),
    readProductLevelPrices({ product_id_list: [id], location_id }),
    findByOwnerId({ resource: 'PRODUCT', owner_id: id, location_id }),
  ]);
function writtenProductOf(
  [productResponse, pricesResponse, fieldsResponse]: Awaited<ReturnType<typeof readStoredParts>>,
  context: ProductContext,
): ApiResult<WrittenProduct> {
  const { customFields } = context;
  const needed = [productResponse, pricesResponse, ...(customFields ? [fieldsResponse] : [])];
  const failure = needed.find((response) => response.isFail());
  if (failure) return failure;
  const storedCustomFields = rowsIn(fieldsResponse).flatMap((group) => group.metafield_apply_list ?? []);
  return success({
    data: {
      ...newWrittenProduct('NORMAL'),
      ...editableProductOf(productResponse.success().data, rowsIn(pricesResponse)),
      customValues: customFields ? customValuesOf(customFields, storedCustomFields) : {},
      context: { ...context, storedCustomFields },
    },
  });
}

/** For each platform: reads what it wants to know of products in a category. */
export const requirementReaders = {
  el: async (id: string) =>
    mapRows(await readElCategorieyProperties({ id }), (properties) => properties.filter(({ required }) => required)),
  eb: async (cate_id: string) =>
    mapRows(await readEbCategoryProperties({ cate_id }), (properties) =>
      properties.filter(({ property_values: values }) => values?.length).slice(0, 1),
    ),
  tiktok: async (category_id: string) =>
    mapData(await readTiktokCategoryProperties({ category_id }), (category) =>
      Boolean(category?.product_attrs?.length),
    ),
};
async function readRequirements(product: WrittenProduct): Promise<PlatformRequirements> {
  const categoryOf = (data?: PlatformData | null) => String(data?.category_id_list?.at(-1) ?? '');
  const elCategory = categoryOf(product.product_oms_el);
  const ebCategory = categoryOf(product.product_oms_eb);
  const tiktokCategory = categoryOf(product.product_oms_tiktok);
  const [el, eb, tiktok] = await Promise.all([
    elCategory ? requirementReaders.el(elCategory) : undefined,
    ebCategory ? requirementReaders.eb(ebCategory) : undefined,
    tiktokCategory ? requirementReaders.tiktok(tiktokCategory) : undefined,
  ]);
  return { el: dataIn(el), eb: dataIn(eb), tiktok: dataIn(tiktok) };
}
/** Adds an entry for each property that a platform wants and that is still missing. */
function withMissing<D extends PlatformData>(data: D, required: readonly PlatformProperty[] = []): D {
  const existing = data.category_property_list ?? [];
  const missing = required.filter(
    ({ property_id: id }) => !existing.some((one) => String(one.property_id) === String(id)),
  );
  return missing.length ? { ...data, category_property_list: [...existing, ...missing.map(emptyChoice)] } : data;
}
const withRequirements = (product: WrittenProduct, requirements: PlatformRequirements): WrittenProduct => ({
  ...product,
  product_oms_el: product.product_oms_el && withMissing(product.product_oms_el, requirements.el),
  product_oms_eb: product.product_oms_eb && withMissing(product.product_oms_eb, requirements.eb),
  context: { ...product.context, requirements },
});
/** The latest version of a product whose form is open. What the platforms want to know was read when it was opened. */
export async function readLatestProduct(id: string, context: ProductContext): Promise<ApiResult<WrittenProduct>> {
  const response = writtenProductOf(await readStoredParts(id, context.storeId), context);
  return mapData(response, (product) => withRequirements(product, context.requirements));
}

/** Numbers that the server makes for a new product, where the merchant wants them. Without them they are typed. */
async function readNumbers(
  { mode, belongsToStore }: ProductKind,
  location_id?: string,
): Promise<Pick<WrittenProduct, 'sku' | 'barcode'>> {
  if (mode === 'KIT') return {};
  const settings = belongsToStore
    ? dataIn(await readGeneralConfig({ location_id: location_id ?? '' }))
    : dataIn(await showNew());
  const productSetting = settings?.profile_product_setting;
  const generate_barcode_is = Boolean(productSetting?.auto_generate_product_barcode_enable);
  const generate_sku_is = Boolean(productSetting?.auto_generate_sku_num_enable);
  if (!generate_barcode_is && !generate_sku_is) return {};
  const numbers = await readArchivesSettingV2({ generate_barcode_is, generate_sku_is, location_id });
  if (numbers.isFail()) return {};
  const { sku, barcode } = numbers.success().data;
  return { sku: generate_sku_is ? sku : '', barcode: generate_barcode_is ? barcode : '' };
}
const categoryNames = (rows: readonly CatalogCategory[]) =>
  rows.map(({ id, name, parent_id }) => {
    const parent = rows.find((one) => one.id === parent_id);
    return [id, parent ? `${parent.name} / ${name}` : name] as const;
  });

const CUSTOM_FIELDS = {
  resource: 'PRODUCT',
  deleted: false,
  active_is: true,
  ignore_basic_group_is: false,
} as const;
/** The product with which the form begins: a stored one, a copy of one, or an empty one. */
export async function loadProduct(
  kind: ProductKind,
  { productId, copyId, category = '' }: ProductFormParams,
  storeId: string | undefined,
): Promise<ApiResult<WrittenProduct>> {
  const { mode, belongsToStore } = kind;
  const storedId = productId ?? copyId;
  // A new product needs the names, too, since its draft may have ids.
  const [storedParts, numbers, categories, channels, collections, fieldGroups, methods, addOns, storeSettings] =
    await Promise.all([
      storedId ? readStoredParts(storedId, storeId) : undefined,
      productId ? {} : readNumbers(kind, storeId),
      getAllCategorys(storeId ? { belong_location_id: storeId } : undefined),
      getSaleChannels({ all_is: true }),
      allRows(getProductCollectionList, PAGE_SIZE),
      getMetafieldsList(CUSTOM_FIELDS),
      mode === 'NORMAL' ? readLibrary('METHOD', storeId) : undefined,
      mode === 'NORMAL' ? readLibrary('FEED', storeId) : undefined,
      storedId && belongsToStore ? readPayMonentSetts() : undefined,
      loadInitials().catch(() => undefined), // only for searches
    ]);
  // The form opens without what this person may not read, but not without an answer that got lost.
  const lostAnswer = [categories, channels, collections, fieldGroups, methods, addOns, storeSettings].find(isUndecided);
  if (lostAnswer) return lostAnswer;

  const rows = <T>(response?: ApiResult<readonly T[]>) => (response ? rowsIn(response) : []);
  const context: ProductContext = {
    storeId,
    copyOf: productId ? undefined : copyId,
    namesById: Object.fromEntries([
      ...categoryNames(rows(categories)),
      ...rows(collections).map((one) => [one.id, one.title] as const),
      ...[...rows(methods), ...rows(addOns)].map((one) => [one.id ?? '', one.name] as const),
    ]),
    channels: rows(channels),
    customFields: fieldGroups.isSuccess()
      ? customFieldsOf(
          rows(fieldGroups).flatMap((group) => group.metafield_list ?? []),
          [],
        )
      : undefined,
    requirements: {},
  };
  if (!storedParts) {
    const empty: WrittenProduct = {
      ...newWrittenProduct(mode, storeId),
      product_type_id: category in context.namesById ? category : undefined,
      customValues: customValuesOf(context.customFields ?? [], []),
      context,
    };
    return success({ data: withNumbers(empty, numbers) });
  }

  const response = writtenProductOf(storedParts, context);
  if (response.isFail()) return response;
  const stored = response.success().data;
  const product = withRequirements(stored, await readRequirements(stored));
  if (!productId) {
    const copy: WrittenProduct = {
      ...copyProduct(product),
      location_id: storeId,
      context: { ...product.context, storedCustomFields: undefined },
    };
    return success({ data: withNumbers(copy, numbers) });
  }
  const mayEditIssued =
    !storeSettings?.isSuccess() ||
    storeSettings.success().data.profile_resource_v2_other_setting?.location_edit_issue_product !== false;
  const isIssued = belongsToStore && !product.location_id && !mayEditIssued;
  return success({ data: { ...product, context: { ...product.context, isIssued } } });
}
