import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { TextInput, type TextInputProps } from 'react-native';
import { copied } from '@/core/texts/textChecks';
import { newPart } from '@/core/texts/newPart';
import { keepCaret, mayGrow, onComposed } from '@/platform/typing';
import { fitted, within } from './within';

interface Props extends Omit<TextInputProps, 'value' | 'defaultValue' | 'maxLength' | 'onChangeText'> {
  /** What a server has left out is empty. */
  value?: string | null;
  /** Characters. */
  max?: number;
  onText: (text: string) => void;
}
/**
 * A text field that takes no more than so many characters. On its way a sign may be longer: 菜 is typed as "cai". Its
 * owner never has too long a text.
 */
export function LimitedInput({ value: given, max, onText, onBlur, ...rest }: Props) {
  const value = given ?? '';
  const field = useRef<TextInput>(null);
  const composing = useRef(false);
  /** Too long, and still on its way. */
  const [raw, setRaw] = useState<string>();
  const take = (written: string) => {
    const typed = rest.keyboardType === 'number-pad' ? copied(written, max) : written;
    const fits = fitted(typed, max, value);
    const grows = fits !== typed && (composing.current || mayGrow(typed.slice(...newPart(typed, value))));
    setRaw(grows ? typed : undefined);
    if (!grows) keepCaret(field.current, written);
    // A press on "save" leaves no field on phones: its owner has what fits at any moment.
    onText(grows ? fits : within(typed, max, value));
  };
  const composed = useEffectEvent((typed: string) => {
    if (raw !== undefined) take(typed);
  });
  /** Nobody loses a word unseen, also not with the page. */
  const gone = useEffectEvent(() => {
    if (raw !== undefined) within(raw, max, value);
  });
  useEffect(() => {
    const stop = onComposed(field.current, composing, (typed) => composed(typed));
    return () => {
      stop?.();
      gone();
    };
  }, []);
  return (
    <TextInput
      {...rest}
      ref={field}
      value={raw ?? value}
      onChangeText={take}
      onBlur={(event) => {
        if (raw !== undefined) {
          setRaw(undefined);
          onText(within(raw, max, value));
        }
        onBlur?.(event);
      }}
    />
  );
}
