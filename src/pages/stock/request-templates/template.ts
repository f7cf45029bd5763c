// A template while it is written.
import type { Changed, Lay } from '@/machines/forms/lay';
import { clashes } from '@/machines/forms/open';
import {
  requestOrderTemplateDetail,
  type RequestTemplate,
  type TemplateBody,
  type TemplateCategory,
  type TemplateLine,
} from '@/core/api/templates';
import { type ApiResult, success } from '@/core/server/http';
import { withNames } from './goods';

export interface WrittenTemplate {
  id?: string;
  template_name: string;
  item_suitable_to: string;
  create_source?: string;
  request_template_detail_list: readonly TemplateLine[];
  item_search_template_item_type_list: readonly TemplateCategory[];
}
export const newTemplate = (): WrittenTemplate => ({
  template_name: '',
  item_suitable_to: 'ITEM',
  request_template_detail_list: [],
  item_search_template_item_type_list: [],
});
export const writtenOf = (one: RequestTemplate): WrittenTemplate => ({
  id: one.id,
  template_name: one.template_name,
  item_suitable_to: one.item_suitable_to || 'ITEM',
  create_source: one.create_source,
  request_template_detail_list: one.request_template_detail_list ?? [],
  item_search_template_item_type_list: one.item_search_template_item_type_list ?? [],
});
export async function readTemplate(id: string): Promise<ApiResult<WrittenTemplate>> {
  const found = await requestOrderTemplateDetail(id);
  if (!found.isSuccess()) return found as ApiResult<never>;
  const entry = writtenOf(found.success().data);
  const lines = await withNames(entry.request_template_detail_list);
  if (!lines.isSuccess()) return lines as ApiResult<never>;
  return success({ data: { ...entry, request_template_detail_list: lines.success().data } });
}

/** Both lists go out, whichever of them the template stands for now. */
export const bodyOf = (entry: WrittenTemplate, merchant = ''): TemplateBody => ({
  id: entry.id,
  template_name: entry.template_name,
  item_suitable_to: entry.item_suitable_to,
  ...(!entry.id && { request_template_location_list: [] }),
  request_template_detail_list: entry.request_template_detail_list.map((line) => ({
    product_variant_id: line.product_variant_id,
    merchant_id: line.merchant_id || merchant,
    transfer_price: line.transfer_price || '0',
  })),
  item_search_template_item_type_list: entry.item_search_template_item_type_list.map(({ item_type_id }) => ({
    item_type_id,
  })),
});

/** The template as a colleague may have stored it meanwhile, with what was changed here. */
export function overStored(
  stored: WrittenTemplate,
  { opened, values, unanswered = opened }: Changed<WrittenTemplate>,
): WrittenTemplate {
  const own = (field: 'template_name' | 'item_suitable_to') =>
    values[field] === opened[field] && values[field] === unanswered[field] ? stored[field] : values[field];
  /** What is stored by now, without what was taken out here and with what came in. */
  function joined<T>(listOf: (one: WrittenTemplate) => readonly T[], idOf: (one: T) => string): T[] {
    const ids = (one: WrittenTemplate) => new Set(listOf(one).map(idOf));
    const [there, had, sent, has] = [ids(stored), ids(opened), ids(unanswered), ids(values)];
    const isTheirs = (id: string) => !had.has(id) && !sent.has(id);
    return [
      ...listOf(stored).filter((one) => has.has(idOf(one)) || isTheirs(idOf(one))),
      ...listOf(values).filter((one) => !had.has(idOf(one)) && !there.has(idOf(one))),
    ];
  }
  return {
    ...values,
    template_name: own('template_name'),
    item_suitable_to: own('item_suitable_to'),
    request_template_detail_list: joined(
      (one) => one.request_template_detail_list,
      (line) => line.product_variant_id,
    ),
    item_search_template_item_type_list: joined(
      (one) => one.item_search_template_item_type_list,
      ({ item_type_id }) => item_type_id,
    ),
  };
}
const headOf = ({ template_name, item_suitable_to }: WrittenTemplate) => ({ template_name, item_suitable_to });
/** Both lists take what each has changed; of the rest only one can stay. */
export const layTemplate: Lay<WrittenTemplate> = {
  over: overStored,
  clashes: (stored, { opened, values, unanswered = opened }) =>
    clashes(headOf(stored), {
      opened: headOf(opened),
      values: headOf(values),
      unanswered: headOf(unanswered),
    }),
};
