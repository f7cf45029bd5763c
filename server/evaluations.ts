// What customers say, and what the store answers.
import { formatDate, MOMENT } from '../src/core/dates/dates';
import * as api from '../src/pages/selling/evaluations/api';
import { listOf, on, pageOf, refuse, textOf } from './core/router';
import { storesInSight } from './core/tokens';
import { records } from './core/world';
import { allOrders } from './orders';
import { type Evaluation, evaluationsOf } from './seed/evaluations';

const evaluations = records(() => evaluationsOf(allOrders().values()));
const find = (id: string): Evaluation => evaluations().get(id) ?? refuse('评价不存在');
type Query = { [K in keyof api.OrderCommentQuery]?: unknown };
/** Absent: both. */
const matchesFlag = (value: boolean, filter: unknown) => filter === undefined || textOf(filter) === String(value);
const isGood = (score = 0) => score > 3;
const findEvaluations = (query: Query): Evaluation[] => {
  const stores = listOf(query.location_id_list);
  const visible = storesInSight({ current_location_zone_id: query.location_zone_id });
  const types = listOf(query.dining_type_list);
  const [first, last] = [textOf(query.comment_at_min), textOf(query.comment_at_max)];
  return [...evaluations().values()].filter(
    ({ location_id = '', created_at = '', dine_type, fulfillment_type = '', reply_is = false, ...evaluation }) =>
      visible.has(location_id) &&
      (!stores.length || stores.includes(location_id)) &&
      created_at >= first &&
      (!last || created_at <= last) &&
      matchesFlag(reply_is, query.reply_is) &&
      (!query.feedback_status || query.feedback_status === evaluation.feedback_status) &&
      (!types.length || types.includes(dine_type ?? fulfillment_type)) &&
      (evaluation.customer_phone ?? '').includes(textOf(query.phone)) &&
      (evaluation.order_no ?? '').includes(textOf(query.order_no)),
  );
};
on(api.getEvaluateOrderLevel, (query) =>
  pageOf(
    query,
    findEvaluations(query).filter(({ score }) => matchesFlag(isGood(score), query.positive)),
    () => '',
  ),
);
const productEvaluations = (evaluation: Evaluation): Evaluation[] =>
  (evaluation.detail_list ?? []).map((line) => ({
    ...evaluation,
    ...line,
    order_no: undefined,
    detail_list: undefined,
  }));
on(api.getEvaluateProductLevel, (query) =>
  pageOf(
    query,
    findEvaluations(query)
      .flatMap(productEvaluations)
      .filter(({ score }) => matchesFlag(isGood(score), query.positive)),
    () => '',
  ),
);
on(api.getEvaluateDetail, ({ id }) => find(id));
on(api.getEvaluateProductDetail, ({ id, variantId }) => {
  const evaluation = find(id);
  const review =
    productEvaluations(evaluation).find(({ variant_id }) => variant_id === variantId) ?? refuse('评价不存在');
  return { ...review, order_no: evaluation.order_no };
});

const updateEvaluation = (id: string, changes: Partial<Evaluation>): true => {
  evaluations().set(id, { ...find(id), ...changes });
  return true;
};
on(api.getEvaluateReply, ({ id, reply_comment }) => {
  if (find(id).reply_is) return refuse('该评价已回复');
  if (!reply_comment.trim()) return refuse('请输入回复内容');
  return updateEvaluation(id, { reply_is: true, reply_comment, reply_at: formatDate(new Date(), MOMENT) });
});
on(api.getEvaluateCancelReply, ({ id }) => {
  if (!find(id).reply_is) return refuse('该评价没有回复');
  return updateEvaluation(id, { reply_is: false, reply_comment: undefined, reply_at: undefined });
});
on(api.getEvaluateDisplay, ({ id, display_is }) => updateEvaluation(id, { display_is }));
