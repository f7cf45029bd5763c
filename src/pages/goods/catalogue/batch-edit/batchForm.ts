import { readRemaining } from '@/components/calls/readRemaining';
import type { ProductRow } from '@/components/products/api';
import { findProducts } from '@/components/products/find';
import type { Options } from '@/components/types';
import { isPositive } from '@/core/numbers';
import { Modal, Toast } from '@/core/overlay';
import { isAnswered } from '@/core/server/http';
import { type CallStatus, DONE } from '@/core/server/lostCall';
import { joinNames, t } from '@/core/texts';
import { mapConcurrently } from '@/core/wait';
import type { FormKind, RowKind } from '@/machines/forms/description';
import { formPage } from '@/machines/forms/FormPage';
import { batchSaveProducts, getProductDetail } from '../api';
import { kitsWarning } from '../kitsWarning';
import { mayEdit, productScope } from '../productKinds';
import { type BatchField, batchBody, batchFields, fieldOf, type BatchValues } from './batchFields';
import type { BatchParams, BatchPages } from './batchPages';

interface WrittenBatch {
  products: readonly ProductRow[];
  fieldCodes: readonly string[];
  values: BatchValues;
  keptValues?: { values: BatchValues };
}
/** One row for each chosen field. All must be filled: an empty one would empty the field of every product. */
function rowOf({ code, label, requires = '', value, help, requiredText }: BatchField): RowKind<WrittenBatch> {
  const isVisible = ({ fieldCodes }: WrittenBatch) => fieldCodes.includes(code);
  const withValue = (batch: WrittenBatch, entry: unknown): WrittenBatch => ({
    ...batch,
    values: { ...batch.values, [code]: entry },
  });
  const row = { label, isVisible, required: true, help, requiredText } as const;
  switch (value.kind) {
    case 'options':
      return {
        ...row,
        kind: 'options',
        options: value.options as Options,
        getValue: ({ values }) => values[code] as string | undefined,
        setValue: withValue,
        validate: ({ values }) =>
          values[code] === true && values[requires] === false
            ? t('needs_yes', { field: t(fieldOf(requires)?.label ?? label) })
            : undefined,
      };
    case 'number':
      return {
        ...row,
        kind: 'number',
        decimals: value.decimals,
        max: value.max,
        unit: value.unit,
        getValue: ({ values }) => values[code] as string | undefined,
        setValue: withValue,
        validate: ({ values }) =>
          value.mustBePositive && !isPositive(values[code] as string)
            ? t(requiredText ?? 'rate_greater_zaro')
            : undefined,
      };
    case 'page':
      return {
        ...row,
        required: value.emptyText ? undefined : true,
        placeholder: value.emptyText,
        kind: 'choose',
        getValue: ({ values }) => (values[code] === undefined ? undefined : value.text(values[code])),
        async choose({ values }) {
          const chosen = await value.choose(values[code]);
          return chosen === undefined ? undefined : (batch) => withValue(batch, chosen);
        },
        clear: value.emptyText && ((batch) => withValue(batch, undefined)),
      };
    case 'fixed':
      return { label, isVisible, kind: 'readOnly', getValue: () => t('yes') };
  }
}
const idsOf = (products: readonly ProductRow[]) => products.map(({ id }) => id);
const MAX_CHECKED = 20;
/**
 * Whether all products have the new texts and switches: that only one has them proves nothing, for it may have had them
 * before. Nobody can tell if there are no such values, or too many products.
 */
async function findOutcome({ products, fieldCodes, values }: WrittenBatch): Promise<CallStatus<unknown>> {
  const body: readonly [string, unknown][] = Object.entries(batchBody([], fieldCodes, values));
  const matches = await mapConcurrently(products.slice(0, MAX_CHECKED), async ({ id }) => {
    const response = await getProductDetail({ id });
    if (response.isFail()) return undefined;
    const product = response.success().data;
    const [variant] = product.product_variant_list;
    const stored: Record<string, unknown> = { ...variant?.inventory_item, ...variant, ...product };
    // A missing switch wasn't turned on. It may not have been turned off either: some count as on until they are set.
    const comparable = body.filter(
      ([name, value]) =>
        value === true ||
        (name in stored && (value === false || (typeof value === 'string' && !/^[\d.]+$/.test(value)))),
    );
    return comparable.length ? comparable.every(([name, value]) => stored[name] === value) : undefined;
  });
  if (matches.includes(false)) return { is: 'notDone' };
  return products.length > MAX_CHECKED || matches.includes(undefined) ? { is: 'unknown' } : DONE;
}

const batchForm = ({
  type,
  kind,
  listRoute,
  countText,
  crashTitle,
}: BatchPages): FormKind<WrittenBatch, BatchParams> => ({
  title: () => t('batch_operation'),
  load: ({ operationList = [], productList = [], keptValues }) => ({
    products: productList,
    fieldCodes: operationList.map(({ value }) => value),
    values: keptValues?.values ?? {},
    keptValues,
  }),
  isEditable: ({ products, fieldCodes }, user) => products.length > 0 && fieldCodes.length > 0 && mayEdit(kind, user),
  // Whoever goes back for another product finds the values again.
  confirmLeave({ values, keptValues }) {
    if (keptValues) keptValues.values = values;
    return true;
  },
  cards: [
    {
      title: ({ products }) => t(countText, { amount: products.length }),
      rows: batchFields(type).map(rowOf),
    },
  ],
  actions: [
    {
      label: 'save',
      async question({ products, fieldCodes, values }, user) {
        const chosenFields = batchFields(type).filter(({ code }) => fieldCodes.includes(code));
        const lists = chosenFields.filter(({ code }) => Array.isArray(values[code])).map(({ label }) => t(label));
        const questions = chosenFields.flatMap(({ code, question }) =>
          question && (question.onlyFor ?? type) === type && question.isNeeded(values[code]) ? t(question.text) : [],
        );
        const isOffSale = fieldCodes.includes('STATUS') && values.STATUS !== 'ACTIVE';
        const leaving = isOffSale ? products.filter(({ status }) => status === 'ACTIVE') : [];
        const kits = leaving.length > 0 && (await kitsWarning(idsOf(leaving), user));
        return [lists.length && t('former_lists_go', { fields: joinNames(lists) }), ...questions, kits]
          .filter(Boolean)
          .join('\n');
      },
      async call({ products, fieldCodes, values }, { form, params }) {
        const ids = idsOf(products);
        const response = await batchSaveProducts({
          ...(type === 'products' && { product_property_connect_list: [] }), // the service expects one in any case
          ...batchBody(ids, fieldCodes, values),
        });
        if (response.isSuccess() || !isAnswered(response.fail())) return response;
        // A product that a colleague has deleted stops the whole change, and the refusal doesn't say which one it is.
        const stored = await readRemaining(ids, (page) => findProducts(productScope(kind), page));
        const remaining = products.filter(({ id }) => stored?.some((one) => one.id === id));
        if (!stored || remaining.length === products.length) return response;
        const deleted = products.filter((one) => !remaining.includes(one)).map(({ title }) => title);
        form.changeSilently((batch) => ({ ...batch, products: remaining }));
        params.onBack?.(remaining);
        Modal.alert(t('tip'), t('gone_from_batch', { names: joinNames(deleted) }), [{ text: t('i_see') }]);
        return undefined;
      },
      findAnswer: findOutcome,
      crashTitle,
      onDone(_, { leave }) {
        Toast.success(t('save_success'), 1);
        leave().navigate(listRoute, { refresh: true });
      },
    },
  ],
});
export const batchValuesPage = (pages: BatchPages) => formPage(batchForm(pages));
