const WHY = 'restarted';
/** `why`: what the app is to tell when it is there again. */
export const restartApp = (why = ''): void => {
  sessionStorage.setItem(WHY, why);
  location.reload();
};
/** Once after such a start. */
export function toldAtRestart(): string {
  const why = sessionStorage.getItem(WHY) ?? '';
  sessionStorage.removeItem(WHY);
  return why;
}
