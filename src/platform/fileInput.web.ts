/**
 * Calls `callback` when the user has picked. Until then nothing may block the page: some browsers don't report that a
 * user has closed the dialog without a file.
 */
export const onPicked = (callback: () => void): (() => void) => {
  const onChange = ({ target }: Event) => {
    if (target instanceof HTMLInputElement && target.files?.length) callback();
  };
  document.addEventListener('change', onChange, true);
  return () => document.removeEventListener('change', onChange, true);
};
