const WHY = 'restarted';
let keep = (): Promise<void> => Promise.resolve();
export const beforeRestart = (work: typeof keep): void => void (keep = work);
/** `why`: another tab has ended the work here, at once; the app tells of it when it is there again. */
export async function restartApp(why = ''): Promise<void> {
  if (!why) await keep();
  sessionStorage.setItem(WHY, why);
  location.reload();
}
/** Once after such a start. */
export function toldAtRestart(): string {
  const why = sessionStorage.getItem(WHY) ?? '';
  sessionStorage.removeItem(WHY);
  return why;
}
