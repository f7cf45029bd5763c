import { delay } from '../wait';
import { type ApiResult, isUndecided } from './http';
import { watchSession } from './session';

const RETRY_DELAY = 30_000;
/** Repeats a call until the server answers, as long as the session lasts. */
export async function untilAnswered<T>(call: () => Promise<ApiResult<T>>): Promise<ApiResult<T>> {
  const isSessionOver = watchSession();
  const response = await call();
  if (!isUndecided(response) || isSessionOver()) return response;
  await delay(RETRY_DELAY);
  return !isSessionOver() ? untilAnswered(call) : response;
}
