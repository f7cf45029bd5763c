// Moves in an order are saved one after the other, and rows are read when all are: what is shown is what the next move
// builds on, also after the page was left.
let last: Promise<unknown> = Promise.resolve();
/** How many were refused so far. */
let refused = 0;

export const movesSaved = (): Promise<unknown> => last;
async function after(earlier: Promise<unknown>, save: () => Promise<boolean>): Promise<void> {
  const known = refused;
  await earlier;
  if (known === refused && !(await save())) refused += 1;
}
/** "save" tells whether it was done. It isn't asked when the move was built on one that was refused. */
export function saveMove(save: () => Promise<boolean>): Promise<void> {
  const end = after(last, save);
  last = end.catch(() => undefined); // whatever went wrong: the next one isn't held up
  return end;
}
