import type { Page } from '@playwright/test';

export interface Measurement {
  name: string;
  value: number;
  /** The most it may be: a fixed figure, or one measured in the same run. */
  limit: number;
  unit: string;
}
export type Bench = (at: { page: Page; origin: string }) => Promise<Measurement[]>;
export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;
