/**
 * While an overlay of a screen is open, what stands beside it is neither pressed, focused nor read. "but": so many
 * neighbours at the top stay usable. The focus comes back to where it was.
 */
export function holdBelow(overlay: unknown, but: number): () => void {
  const own = overlay as HTMLElement | null;
  const from = document.activeElement;
  const held = [...(own?.parentElement?.children ?? [])].filter(
    (one, at): one is HTMLElement => one instanceof HTMLElement && one !== own && at >= but && !one.inert,
  );
  for (const one of held) one.inert = true;
  return () => {
    for (const one of held) one.inert = false;
    if (document.activeElement === document.body && from instanceof HTMLElement) from.focus({ preventScroll: true });
  };
}
