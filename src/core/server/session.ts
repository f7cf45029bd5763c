// One person at work in one place. It ends with the sign-in, and when another merchant or store is chosen: what was
// asked for before is nobody's answer any more, and no module keeps anything of it.
let current = 0;
const forgetful = new Set<() => void>();

export const session = (): number => current;
export function nextSession(): void {
  current += 1;
  for (const forget of forgetful) forget();
}
/** For what a module keeps between screens: it is emptied when the session ends. */
export const perSession = (forget: () => void): void => void forgetful.add(forget);

const rescues = new Set<() => void>();
/**
 * For what is only in memory: the sign-in is about to end by itself, or another tab goes to another store, and the same
 * person may come back.
 */
export const beforeCut = (keep: () => void): void => void rescues.add(keep);
export function cutSession(): void {
  for (const keep of rescues) keep();
}
