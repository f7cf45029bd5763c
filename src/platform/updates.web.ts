import type { Bundle } from './updates';
export type { Bundle } from './updates';

/** A browser always runs what the server has. */
export const findBundle = async (_key: string): Promise<Bundle | undefined> => undefined;
