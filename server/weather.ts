// What a browser test can do to its own world: POST /weather with some of these.
import { records } from './world';

export interface Weather {
  /** Milliseconds before each answer. */
  slow: number;
  /** Parts of paths whose calls fail. */
  failing: readonly string[];
  /** Stores that nobody can work in any more. */
  gone: readonly string[];
  /** Access tokens given before this moment have expired. */
  expired: number;
  /** No refresh token is accepted. */
  ended: boolean;
}
export const weather = records((): Weather => ({ slow: 0, failing: [], gone: [], expired: 0, ended: false }));
