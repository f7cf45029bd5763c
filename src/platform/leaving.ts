import { createContext } from 'react';

/** How long something takes to come, and to leave, in milliseconds. */
export const TIME = 200;
/** Quick at first, then ever slower: the four numbers of a Bézier curve. */
export const CURVE = [0.2, 0.6, 0.35, 1] as const;

/** Whether the overlay around has closed: it is only seen leaving, and does nothing more. */
export const Leaving = createContext(false);
