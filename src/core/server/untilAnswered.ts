import { delay } from '../wait';
import { type ApiResult, isUndecided } from './http';
import { watchSession } from './session';

/** In milliseconds. */
const [SHORTEST_PAUSE, LONGEST_PAUSE] = [30_000, 1_800_000];
/**
 * Repeats a call until the server answers, as long as the session lasts. A server that is in trouble is asked less and
 * less often, since all phones do so.
 */
export async function untilAnswered<T>(
  call: () => Promise<ApiResult<T>>,
  pause = SHORTEST_PAUSE,
): Promise<ApiResult<T>> {
  const isSessionOver = watchSession();
  const response = await call();
  if (!isUndecided(response) || isSessionOver()) return response;
  await delay(pause);
  if (isSessionOver()) return response;
  return untilAnswered(call, response.fail().serverFailed ? Math.min(pause * 2, LONGEST_PAUSE) : SHORTEST_PAUSE);
}
