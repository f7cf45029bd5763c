import type { Hindrance } from './printerLink';

/** A page opens no settings. */
export const openHindrance = async (_by: Hindrance): Promise<boolean> => false;
