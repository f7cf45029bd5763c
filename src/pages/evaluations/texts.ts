export const evaluationTexts = {} as const;
export type EvaluationTexts = typeof evaluationTexts;
