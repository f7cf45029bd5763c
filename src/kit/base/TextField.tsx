import type { Ref } from 'react';
import { TextInput, type TextInputProps } from 'react-native';
import { useWholeText } from '@/platform/typing';

/** The text field that all others are made of. At Enter, and when it loses the focus, its owner has the whole text. */
export function TextField({ onSubmitEditing, onBlur, ...rest }: TextInputProps & { ref?: Ref<TextInput> }) {
  const submit = useWholeText(onSubmitEditing);
  const leave = useWholeText(onBlur);
  return <TextInput {...rest} onSubmitEditing={submit} onBlur={leave} />;
}
