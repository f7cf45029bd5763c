/** Browsers draw after each press. */
export const usePressInTurn = (onPress?: () => void) => (): void => onPress?.();
