// How a product is saved:
// 1. The pictures that are only on the phone are sent. If one of them is refused, nothing else is sent.
// 2. A new product is sent as it is.
// 3. A changed product is read again, and the user's changes are merged into the stored version: a save replaces the
//    whole product, so a colleague's changes would be lost otherwise.
// 4. If a colleague has changed the same, or there are too many pictures now, nothing is sent: the form shows the merged
//    product, and the user saves it once more.
// If no answer comes, the form asks `findSavedProduct` whether the server has stored the product. A new one without
// numbers could be any of its title: so `noteExisting` notes beforehand which products have that title already.
import { showErrors, whileLoading } from '@/components/calls';
import { type ProductRow, queryProductList } from '@/components/products/api';
import type { EditedRecord } from '@/components/types';
import { type ApiResult, fail, type Failure, isUndecided, mapRows, rowsIn } from '@/core/server/http';
import { type CallStatus, doneIfFound } from '@/core/server/lostCall';
import { t } from '@/core/texts';
import type { FormKind } from '@/machines/forms/description';
import { saveMerged } from '@/machines/forms/saveMerged';
import { saveStatus } from '@/machines/forms/saveStatus';
import { storePictures } from '@/machines/forms/storePictures';
import {
  addLocationProduct,
  addProduct,
  getProductDetail,
  storeProductImage,
  updateLocationProduct,
  updateProduct,
} from '../api';
import { productMerger } from '../productMerger';
import { type ProductFormParams, readLatestProduct } from './loadProduct';
import { MAX_PICTURES } from './partCards';
import { type WrittenProduct, writtenProductBody } from './writtenProduct';

type ProductRecord = EditedRecord<WrittenProduct>;
interface Save {
  form: ProductRecord;
  cards: FormKind<WrittenProduct, ProductFormParams>['cards'];
  /** Set by the save: the product is archived, or taken out of the archive. Absent: as the form has it. */
  status?: WrittenProduct['status'];
}
const withStatus = (product: WrittenProduct, status: Save['status']) => (status ? { ...product, status } : product);

export async function saveProduct(save: Save): Promise<ApiResult<unknown> | undefined> {
  const { form } = save;
  const { id, context } = form.get().values;
  const refusal = await storePictures(form, 'product_image_list', ({ file }) =>
    storeProductImage(file, context.storeId),
  );
  if (refusal) return refusal;
  return id ? updateStored(save) : createNew(form);
}
async function createNew(form: ProductRecord): Promise<ApiResult<unknown>> {
  const response = await send(form.get().values);
  // Before the next attempt, colleagues may make other products of the same title: then they are read again.
  if (response.isFail() && !response.fail().lost)
    form.changeSilently((product) => ({ ...product, existingWithSameTitle: undefined }));
  return response;
}
const updateStored = ({ form, cards, status }: Save): Promise<ApiResult<unknown> | undefined> =>
  saveMerged(
    { cards },
    form,
    readLatest(form),
    async (merged: WrittenProduct, stored: WrittenProduct) =>
      refuseSurplusPictures(form, merged, stored) ?? send(withStatus(merged, status)),
    productMerger,
  );
function readLatest(form: ProductRecord): Promise<ApiResult<WrittenProduct>> {
  const { id = '', context } = form.get().opened;
  return readLatestProduct(id, context);
}
/** With the pictures that a colleague has added there may be too many. The form then shows all of them. */
function refuseSurplusPictures(
  form: ProductRecord,
  merged: WrittenProduct,
  stored: WrittenProduct,
): Failure | undefined {
  const most = Math.max(MAX_PICTURES, stored.product_image_list.length);
  const count = merged.product_image_list.length - most;
  if (count <= 0) return undefined;
  form.setStored(stored);
  form.change(() => merged);
  return fail({ errors: t('too_many_pictures', { most, count }) });
}
function send(product: WrittenProduct): Promise<ApiResult<unknown>> {
  const body = writtenProductBody(product);
  const { id, context } = product;
  const { storeId } = context;
  if (storeId) {
    const storeBody = { ...body, location_id: storeId };
    return id ? updateLocationProduct({ ...storeBody, id }) : addLocationProduct(storeBody);
  }
  return id ? updateProduct({ ...body, id }) : addProduct(body);
}

/** Called before a product is sent. Undefined: no answer came, so it isn't sent. */
export async function noteExisting(
  product: WrittenProduct,
): Promise<((current: WrittenProduct) => WrittenProduct) | undefined> {
  const { id, title, sku, barcode, existingWithSameTitle } = product;
  // After a lost answer the first list is kept: a newer one may hold the new product itself.
  if (id || sku || barcode || existingWithSameTitle?.title === title) return (current) => current;
  const response = await whileLoading(findWithSameTitle(product), t('data_saving'));
  if (isUndecided(response)) {
    showErrors(response.fail());
    return undefined;
  }
  const ids = response.isSuccess() ? rowsIn(response).map((one) => one.id) : undefined;
  return (current) => ({ ...current, existingWithSameTitle: ids && { title, ids } });
}
/** After a lost answer. */
export const findSavedProduct = (
  sent: WrittenProduct,
  { form, status }: Omit<Save, 'cards'>,
): Promise<CallStatus<unknown>> => (sent.id ? findUpdated(form, status) : findCreated(sent));
async function findUpdated(form: ProductRecord, status: Save['status']): Promise<CallStatus<unknown>> {
  const response = await readLatest(form);
  if (response.isFail()) return { is: 'unknown' };
  return saveStatus(
    response.success().data,
    form.get(),
    (stored, changes) => withStatus(productMerger.merge(stored, changes), status),
    comparedContent,
  );
}
/** What a save sends, with pictures compared by their ids. */
const comparedContent = (product: WrittenProduct) => ({
  ...writtenProductBody(product),
  product_image: undefined,
  product_image_list: product.product_image_list.map(({ id, src }) => id ?? src),
});
/** A new product is known by its numbers. One without numbers is the one that wasn't there before it was sent. */
async function findCreated(sent: WrittenProduct): Promise<CallStatus<unknown>> {
  const { title, sku, barcode, existingWithSameTitle: existing, context } = sent;
  const response = await findWithSameTitle(sent);
  if (response.isFail()) return { is: 'unknown' };
  const candidates = rowsIn(response);
  if (!candidates.length) return { is: 'notDone' };
  if (!sku && !barcode) {
    if (existing?.title !== title) return { is: 'unknown' };
    return doneIfFound(candidates.find(({ id }) => !existing.ids.includes(id)));
  }
  for (const { id } of candidates) {
    const candidate = await getProductDetail({ id, location_id: context.storeId });
    if (candidate.isFail()) return { is: 'unknown' };
    const { data } = candidate.success();
    // The service makes the number that was left empty.
    if ((!sku || data.sku === sku) && (!barcode || data.barcode === barcode)) return { is: 'done', answer: { id } };
  }
  return { is: 'notDone' };
}

/** The newest products of the same title. */
async function findWithSameTitle({ title, mode, context }: WrittenProduct): Promise<ApiResult<ProductRow[]>> {
  const trimmedTitle = title.trim();
  const response = await queryProductList({
    offset: 0,
    limit: 20,
    sort_order: 'CREATED_DESC',
    kit_query_name_for_app: trimmedTitle,
    mode,
    location_id: context.storeId,
  });
  return mapRows(response, (rows) => rows.filter((product) => product.title === trimmedTitle));
}
