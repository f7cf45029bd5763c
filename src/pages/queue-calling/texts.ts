export const queueCallingTexts = {} as const;
export type QueueCallingTexts = typeof queueCallingTexts;
