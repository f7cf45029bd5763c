export const restartApp = (): void => location.reload();
