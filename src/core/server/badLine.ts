// For tests: what happens to a call on a bad line.
import { type ApiResult, fail, success } from './http';

export const lost = fail({ errors: 'no network', lost: true });
export const failed = fail({ errors: 'busy', lost: true, serverFailed: true });
/** Whether the server carries out the call, and which answer comes back. */
export const badLine = {
  works: { isDone: true, answer: success<unknown>({ data: true }) },
  'call is lost': { isDone: false, answer: lost },
  'answer is lost': { isDone: true, answer: lost },
  'fails before the work': { isDone: false, answer: failed },
  'fails after the work': { isDone: true, answer: failed },
} satisfies Record<string, { isDone: boolean; answer: ApiResult<unknown> }>;
