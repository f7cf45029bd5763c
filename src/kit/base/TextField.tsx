import { type Ref, useEffect, useEffectEvent, useState } from 'react';
import { TextInput, type TextInputProps } from 'react-native';

/** Calls the handler after the next render, as it is then. */
function useRendered<E>(handler?: (event: E) => void): ((event: E) => void) | undefined {
  const [last, setLast] = useState<{ event: E }>();
  const call = useEffectEvent((event: E) => handler?.(event));
  useEffect(() => {
    if (last) call(last.event);
  }, [last]);
  return handler && ((event) => setLast({ event }));
}
/**
 * The text field that all others are made of. A phone that is busy, or that a scanner types for, reports the last
 * characters, Enter and the loss of the focus at once. Enter and the loss of the focus therefore wait until React has
 * rendered the text: their handlers would otherwise read it without its end.
 */
export function TextField({ onSubmitEditing, onBlur, ...rest }: TextInputProps & { ref?: Ref<TextInput> }) {
  const submit = useRendered(onSubmitEditing);
  const leave = useRendered(onBlur);
  return <TextInput {...rest} onSubmitEditing={submit} onBlur={leave} />;
}
