// One form for products and kits, the chain's and the stores'.
import { Toast } from '@/core/overlay';
import type { User } from '@/core/rights/user';
import { fail, isUndecided } from '@/core/server/http';
import { doneIf } from '@/core/server/lostCall';
import { t } from '@/core/texts';
import type { CardKind, FormKind, RowKind } from '@/machines/forms/description';
import { deleteLocationProduct, deleteProduct, getProductDetail } from '../api';
import { productBody } from '../editableProduct';
import { kitsWarning } from '../kitsWarning';
import { mayEdit, namedStore, type ProductKind, seesCost } from '../productKinds';
import { productMerger } from '../productMerger';
import { basicCard, filingCard } from './basicCard';
import { otherFields, requiredFields } from './customFieldCards';
import { IssuedNote } from './IssuedNote';
import { loadProduct, type ProductFormParams } from './loadProduct';
import { dishCard, kitCard, MAX_PICTURES, variantCard } from './partCards';
import { platformCard } from './platformCard';
import { priceCards } from './priceCard';
import { saleCard, showCard } from './saleCards';
import { findSavedProduct, noteExisting, saveProduct } from './saveProduct';
import { stockCard } from './stockCard';
import { hasOptions, namesInDrafts, type WrittenProduct } from './writtenProduct';

type Form = FormKind<WrittenProduct, ProductFormParams>;
type Action = Form['actions'][number];

const cardsOf = (kind: ProductKind): Form['cards'] => {
  const cards = [
    {
      title: 'images',
      rows: [
        { label: 'images', kind: 'pictures', field: 'product_image_list', maxCount: MAX_PICTURES, hasCover: true },
      ],
    },
    basicCard(kind),
    requiredFields,
    ...(kind.mode === 'KIT' ? [kitCard(kind)] : [variantCard]),
    ...priceCards(kind),
    ...(kind.mode === 'KIT' ? [] : [dishCard]),
    stockCard(kind),
    filingCard(kind),
    saleCard(kind),
    showCard,
    platformCard(kind),
    otherFields,
  ] satisfies CardKind<WrittenProduct>[];
  return kind.belongsToStore ? lockIssued(cards) : cards;
};
/** Of a product that the chain has issued to it, a store may only say where it is made. */
function lockIssued(cards: readonly CardKind<WrittenProduct>[]): CardKind<WrittenProduct>[] {
  const isIssued = ({ context }: WrittenProduct) => context.isIssued === true;
  const lockRow = (row: RowKind<WrittenProduct>): RowKind<WrittenProduct> =>
    row.label === 'production_department'
      ? row
      : { ...row, isReadOnly: (product, user) => isIssued(product) || row.isReadOnly?.(product, user) === true };
  const lockedCards = cards.map((card): CardKind<WrittenProduct> => ({
    ...card,
    titleButton: card.titleButton && {
      ...card.titleButton,
      isVisible: (product, user) => !isIssued(product) && card.titleButton?.isVisible?.(product, user) !== false,
    },
    rows: card.rows.map((row) =>
      'create' in row
        ? { ...row, create: (at: number, product: WrittenProduct) => lockRow(row.create(at, product)) }
        : lockRow(row),
    ),
  }));
  return [{ isVisible: isIssued, rows: [], Footer: IssuedNote }, ...lockedCards];
}

/** Whether the product is stored, and not only issued to the store. */
const isOwn = ({ id, context }: WrittenProduct) => Boolean(id) && !context.isIssued;
const deletesVariant = (product: WrittenProduct) =>
  productBody(product).product_variant_list.some(({ deleted }) => deleted);
/** A copy and new variants have no cost if they are made by somebody who may not see it. */
const losesCost = (kind: ProductKind, product: WrittenProduct) =>
  !seesCost(kind) &&
  Boolean(product.id || product.context.copyOf) &&
  (hasOptions(product) ? product.product_variant_list : [product.singleVariant]).some(
    ({ id, deleted }) => !id && !deleted,
  );
/** `status`: the product is archived with the save, or taken out of the archive. */
const saveAction = (
  { reportName, createTitle, editTitle, title: listTitle }: ProductKind,
  cards: Form['cards'],
  status?: WrittenProduct['status'],
): Pick<Action, 'call' | 'findAnswer' | 'crashTitle' | 'operationLog' | 'appLog'> => ({
  call: (_, { form }) => saveProduct({ form, cards, status }),
  findAnswer: (sent, { form }) => findSavedProduct(sent, { form, status }),
  crashTitle: `保存${reportName}失败`,
  operationLog: ({ id, title }) => ({
    operate_cmd: t(id ? 'edit' : 'create'),
    operate_content: `${t(id ? editTitle : createTitle)}[${title}]`,
    operate_func: t(listTitle),
  }),
  appLog: ({ id, title }) => `${id ? '编辑' : '新增'}${reportName}[${title}]`,
});
function deleteAction({ mode, editRight, reportName, title: listTitle, listRoute }: ProductKind): Action {
  const isKit = mode === 'KIT';
  return {
    label: 'delete',
    inMenu: true,
    right: editRight,
    isVisible: isOwn,
    isDestructive: true,
    question: () =>
      [t(isKit ? 'sure_delete_kit' : 'are_you_sure_delete_product'), t('delete_cannot_undone')].join('\n'),
    loadingText: 'deleting',
    call: ({ id = '', context: { storeId } }) =>
      storeId ? deleteLocationProduct({ id, location_id: storeId }) : deleteProduct({ id }),
    async findAnswer({ id = '', context: { storeId } }) {
      const response = await getProductDetail({ id, location_id: storeId });
      return doneIf(isUndecided(response) ? undefined : response.isFail());
    },
    crashTitle: `删除${reportName}异常`,
    operationLog: (_, { opened: { title } }) => ({
      operate_cmd: t('delete'),
      operate_content: isKit ? t('delete_kit_name', { name: title }) : `${t('delete_product')}[${title}]`,
      operate_func: t(listTitle),
    }),
    appLog: ({ title }) => `${isKit ? '删除套餐' : '删除商品'}[${title}]`,
    onDone(_, { leave, params: { productId: id = '' } }) {
      Toast.success(t('delete_success'), 1);
      const navigation = leave();
      // The list below keeps its search and position, and reads its rows again.
      if (navigation.canGoBack()) navigation.goBack();
      else navigation.navigate(listRoute, { product: { id } });
    },
  };
}

export function productForm(kind: ProductKind): Form {
  const { mode, belongsToStore, editRight } = kind;
  const cards = cardsOf(kind);
  const storeIdFor = ({ location_id }: ProductFormParams, user: User) =>
    belongsToStore ? namedStore(location_id, user) || user.locationId : undefined;
  return {
    title: ({ productId }) => t(productId ? kind.editTitle : kind.createTitle),
    readOnlyTitle: kind.detailsTitle,
    async load(params, user) {
      // Headquarters and regions are no stores: the list that opens the form has to name one.
      const lacksStore = belongsToStore && !params.location_id && /^(HEADQUARTER|LOCATIONZONE)$/.test(user.workplace);
      if (lacksStore) return fail({ errors: t('select_store_first') });
      return loadProduct(kind, params, storeIdFor(params, user));
    },
    draft: {
      key: 'TOVI_APP_PRODUCT_CACHE',
      id: ({ id }) => id,
      keySuffix: ({ context: { storeId, copyOf } }) => `${[mode, storeId, copyOf].filter(Boolean).join('-')}-`,
      reloadedFields: ['context'],
      storedNames: namesInDrafts,
      merger: productMerger,
    },
    isEditable: (_, user) => mayEdit(kind, user),
    cards,
    actions: [
      {
        label: 'archive_product',
        inMenu: true,
        right: editRight,
        isVisible: (product) => isOwn(product) && product.status !== 'ARCHIVED',
        question: async ({ id = '', context: { storeId } }, user) =>
          [t('archive_question'), await kitsWarning([id], user, storeId)].filter(Boolean).join('\n'),
        ...saveAction(kind, cards, 'ARCHIVED'),
      },
      {
        label: 'unarchive',
        inMenu: true,
        right: editRight,
        isVisible: (product) => isOwn(product) && product.status === 'ARCHIVED',
        question: () => t('unarchive_question'),
        ...saveAction(kind, cards, 'DRAFT'),
      },
      deleteAction(kind),
      {
        label: 'save',
        right: editRight,
        creates: ({ id }) => !id,
        question(product, user, _, opened) {
          const { id, status, context } = product;
          const becomesDraft = status === 'DRAFT' && opened.status === 'ACTIVE';
          return id && (becomesDraft || deletesVariant(product)) ? kitsWarning([id], user, context.storeId) : '';
        },
        prepare: noteExisting,
        ...saveAction(kind, cards),
        onDone(_, { form, leave }) {
          if (losesCost(kind, form.get().values)) Toast.info(t('saved_without_cost'), 4);
          else Toast.success(t('save_success'), 1.5);
          leave().goBack();
        },
      },
    ],
  };
}
