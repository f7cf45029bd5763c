export const labelTexts = {} as const;
export type LabelTexts = typeof labelTexts;
