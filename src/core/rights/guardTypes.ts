// Who may open a screen.
import type { TextKey } from '../texts';
import type { PermissionFlag, Permissions, ScopeType } from './permission';
import type { Workplace } from './user';

/** What guards need to know about a person. */
export interface Visitor {
  rights: Permissions;
  scope: ScopeType;
  workplace: Workplace;
  /** The merchant runs a chain: headquarters and regions see all of its stores at once. */
  chain: boolean;
  /** Works in a region of a chain. */
  region: boolean;
  /** May use the point of sale. */
  enablePos: boolean;
  /** The merchant works with the partner system. */
  vesko: boolean;
}

/** A screen's parameters, on which its guard may depend. They may have been typed into the address. */
export type ScreenParams = Readonly<Record<string, unknown>>;

/**
 * Who may open a screen. One of several rights is enough; a function returns the objection, if there is one. "opener":
 * for pages to which only another page leads, and no address. Whoever may open that one may open them.
 */
export type Guard =
  | 'everybody'
  | 'opener'
  | PermissionFlag
  | readonly PermissionFlag[]
  | ((visitor: Visitor, params: ScreenParams) => TextKey | undefined);
