// Makes sure that money moves only once. The finance service takes no idempotency key with an order, so its records are
// searched for orders of the same amount. In this order, for a withdrawal of 100:
// 1. `maySend` notes which withdrawals of 100 are there, also those of colleagues, and asks the user if there are any
// 2. `runStep` begins. If the last withdrawal got no answer, it calls `findAnswer` for that one, and may ask the user
// 3. `send` sends it
// 4. if no answer comes, `findAnswer` looks for a withdrawal of 100 that wasn't there in 1
import { showErrors, whileLoading } from '@/components/calls';
import { maySendAgain } from '@/components/calls/steps';
import { recordedSince } from '@/core/dates/dates';
import type { ApiResult } from '@/core/server/http';
import { type CallStatus, doneIfFound } from '@/core/server/lostCall';
import { perSession } from '@/core/server/session';
import { t, type TextWith } from '@/core/texts';

/** The beginning of today; in the early morning, that of yesterday. */
export const sinceToday = (now?: Date): string => `${recordedSince(now)} 00:00:00`;

/** One kind of orders, such as withdrawals. `Row`: how the service lists them. */
interface MoneyOrders<Order, Row> {
  /** The same for orders of the same amount. */
  keyOf(order: Order): string;
  /** The account in which `findSimilar` searches: each has its own last order. Absent: it searches all accounts. */
  accountOf?(order: Order): string;
  /** Today's orders of the same amount; undefined: this user may not see them. */
  findSimilar(order: Order): Promise<ApiResult<Row[]>> | undefined;
  /** Asked when there are such orders. */
  question: TextWith<'count'>;
}
export function trackMoneyOrders<Order, Row extends { id: string }>({
  keyOf,
  accountOf = () => '',
  findSimilar,
  question,
}: MoneyOrders<Order, Row>) {
  /** By the key of an order: the ids of similar ones that were there before it was sent. Any other is its own row. */
  const idsBefore = new Map<string, ReadonlySet<string>>();
  /** By account: the key of its last order, as long as that has no answer. */
  const unanswered = new Map<string, string | undefined>();
  perSession(() => {
    idsBefore.clear();
    unanswered.clear();
  });
  return {
    /** Whether the order may be sent. If there is a similar one, the user is asked. */
    async maySend(order: Order): Promise<boolean> {
      const isLostOrder = unanswered.get(accountOf(order)) === keyOf(order);
      if (isLostOrder) return true; // `runStep` looks for it, and asks
      const search = findSimilar(order);
      if (!search) return true; // `runStep` still asks if the last order got no answer
      const response = await whileLoading(search);
      if (response.isFail()) {
        showErrors(response.fail());
        return false;
      }
      const ids = new Set((response.success().data ?? []).map(({ id }) => id));
      idsBefore.set(keyOf(order), ids);
      return !ids.size || maySendAgain([t(question, { count: ids.size })]);
    },
    async send<T>(order: Order, call: () => Promise<ApiResult<T>>): Promise<ApiResult<T>> {
      const account = accountOf(order);
      const previousKey = unanswered.get(account);
      unanswered.set(account, keyOf(order));
      const response = await call();
      if (response.isSuccess()) unanswered.delete(account);
      else if (!response.fail().lost) unanswered.set(account, previousKey);
      return response;
    },
    async findAnswer(order: Order): Promise<CallStatus<Row>> {
      const knownIds = idsBefore.get(keyOf(order));
      const response = knownIds && (await findSimilar(order));
      if (!knownIds || !response?.isSuccess()) return { is: 'unknown' };
      const row = (response.success().data ?? []).find(({ id }) => !knownIds.has(id));
      if (row) unanswered.delete(accountOf(order));
      return doneIfFound(row);
    },
  };
}
