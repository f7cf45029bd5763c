/** Whether the user asked the device to move less: then things fade, they don't slide. */
export const movesLess = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;
