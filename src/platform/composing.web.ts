import type { RefObject } from 'react';

/** Keeps "composing" true while an input method puts signs together in the field; then tells its text. */
export function onComposed(
  field: unknown,
  composing: RefObject<boolean>,
  done: (text: string) => void,
): (() => void) | undefined {
  if (!(field instanceof HTMLInputElement)) return undefined;
  const start = () => void (composing.current = true);
  const end = () => {
    composing.current = false;
    done(field.value);
  };
  field.addEventListener('compositionstart', start);
  field.addEventListener('compositionend', end);
  return () => {
    field.removeEventListener('compositionstart', start);
    field.removeEventListener('compositionend', end);
  };
}
