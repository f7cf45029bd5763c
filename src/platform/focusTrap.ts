/** A phone's app can't hide an element's siblings: the page hides its content itself. */
export function disableBelow(_overlay: unknown, _but: number, hideContent: (isHidden: boolean) => void): () => void {
  hideContent(true);
  return () => hideContent(false);
}
