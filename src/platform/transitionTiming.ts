import { createContext } from 'react';

/** How long an overlay takes to come, and to go, in milliseconds. */
export const TRANSITION_TIME = 200;
/** Quick at first, then ever slower: the four numbers of a Bézier curve. */
export const EASING_CURVE = [0.2, 0.6, 0.35, 1] as const;

/** Whether the overlay around a component has closed. It is still drawn while it goes, but does nothing more. */
export const IsClosing = createContext(false);
