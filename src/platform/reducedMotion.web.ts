/** Whether the user asked the device to move less: then nothing moves. */
export const prefersReducedMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches;
