import type { RefObject } from 'react';
import type { TextInput } from 'react-native';

/** On phones the keyboard hands over whole signs. */
export const onComposed =
  (_field: TextInput | null, _composing: RefObject<boolean>, _done: (text: string) => void): (() => void) =>
  () =>
    undefined;
/** Phones keep the cursor themselves when a text is corrected. */
export const keepCaret = (_field: TextInput | null, _typed: string): void => undefined;
