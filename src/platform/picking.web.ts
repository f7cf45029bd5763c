/**
 * Tells when the user has picked. Until then the page stays free: some browsers never say that a user has turned back.
 */
export const onPicked = (tell: () => void): (() => void) => {
  const hear = ({ target }: Event) => {
    if (target instanceof HTMLInputElement && target.files?.length) tell();
  };
  document.addEventListener('change', hear, true);
  return () => document.removeEventListener('change', hear, true);
};
