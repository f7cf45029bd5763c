import type { RefObject } from 'react';
import { Keyboard, type TextInput, type TextInputProps } from 'react-native';

/** Phones don't tell when a keyboard puts signs together. */
export const onComposed =
  (_field: TextInput | null, _composing: RefObject<boolean>, _done: (text: string) => void): (() => void) =>
  () =>
    undefined;
/**
 * Whether what was written may still become a sign: iPhones, and some keyboards of Android, hand over its letters, too,
 * with what keeps syllables apart (xi'an), or its strokes.
 */
export const mayGrow = (written: string): boolean => /[a-z'’一丨丿丶乛]$/i.test(written);
/** Phones keep the cursor themselves when a text is corrected. */
export const keepCaret = (_field: unknown, _typed: string): void => undefined;
/** A number loses its commas when it gets the focus, and the phone its selection with them: selects it again. */
export const selectAll = (field: TextInput | null, length: number): void => field?.setSelection?.(0, length);
/** A field whose text is selected when it gets the focus. */
export const selectedOnFocus = (onFocus?: TextInputProps['onFocus']) => ({ selectTextOnFocus: true, onFocus });
/** How the keyboard leaves a list of fields. */
export const listKeyboard = { keyboardDismissMode: 'on-drag' } as const;
/** Phones leave a field as soon as its list is dragged. */
export const leaveMoved = (): void => undefined;
/** What a field does when it is left. On phones a press elsewhere doesn't leave it. */
export const afterPress = (work: () => void): void => work();
/**
 * Before something opens above the app: what is written below it is done, and the keyboard goes. Else it would take half
 * of the room, and the first tap.
 */
export const leaveBelow = (): void => Keyboard.dismiss();
