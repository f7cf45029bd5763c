// A phone whose user wants less motion: what closes in a test is gone at once.
export const prefersReducedMotion = () => true;
