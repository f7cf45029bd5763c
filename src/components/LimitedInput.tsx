import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { TextInput, type TextInputProps } from 'react-native';
import { keepCaret, mayGrow, onComposed } from '@/platform/typing';
import { within } from './within';

interface Props extends Omit<TextInputProps, 'value' | 'defaultValue' | 'maxLength' | 'onChangeText'> {
  value: string;
  /** Characters. */
  max?: number;
  onText: (text: string) => void;
}
/**
 * A text field that takes no more than so many characters. On its way a sign may be longer: 菜 is typed as "cai". Its
 * owner never has too long a text.
 */
export function LimitedInput({ value, max, onText, onBlur, ...rest }: Props) {
  const field = useRef<TextInput>(null);
  const composing = useRef(false);
  /** Too long, and still on its way. */
  const [raw, setRaw] = useState<string>();
  const take = (typed: string) => {
    if (typed.length > Math.max(max ?? Infinity, value.length) && (composing.current || mayGrow(typed)))
      return setRaw(typed);
    setRaw(undefined);
    const text = within(typed, max, value);
    if (text !== typed) keepCaret(field.current, typed);
    return onText(text);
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
