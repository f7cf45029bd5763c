/**
 * While an overlay of a screen is open, what stands beside it is neither pressed, focused nor read. "but": so many
 * neighbours at the top stay usable.
 */
export function holdBelow(overlay: unknown, but: number): () => void {
  const own = overlay as HTMLElement | null;
  const held = [...(own?.parentElement?.children ?? [])].filter(
    (one, at): one is HTMLElement => one instanceof HTMLElement && one !== own && at >= but && !one.inert,
  );
  for (const one of held) one.inert = true;
  return () => held.forEach((one) => void (one.inert = false));
}
