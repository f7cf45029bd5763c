import {
  type Ref,
  useContext,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { type BlurEvent, type FocusEvent, Platform, TextInput, type TextInputProps } from 'react-native';
import { t } from '@/core/texts';
import { selectAll, useTypedText } from '@/platform/keyboard';
import { IsClosing } from '@/platform/transitionTiming';

const SILENT = { onFocus: undefined, onBlur: undefined, onChangeText: undefined, onSubmitEditing: undefined };
/**
 * The text field that all others are made of. At Enter, and when it loses the focus, its owner has the whole text. In an
 * overlay that has closed it lets go of the keyboard, and reports nothing more.
 */
export function TextField({ ref, ...ownProps }: TextInputProps & { ref?: Ref<TextInput> }) {
  const field = useRef<TextInput>(null);
  useImperativeHandle(ref, () => field.current as TextInput, []);
  const props = useTypedText(ownProps);
  const selecting = useSelecting(props);
  const isClosing = useContext(IsClosing);
  useLayoutEffect(() => {
    if (isClosing) field.current?.blur();
  }, [isClosing]);
  return (
    <TextInput
      ref={field}
      // An iPhone's number keys have no Enter: React Native puts it above them, in English unless it gets a name.
      inputAccessoryViewButtonLabel={props.returnKeyType && t('confirm')}
      {...props}
      {...selecting}
      {...(isClosing && SILENT)}
    />
  );
}

/**
 * Selects the text after the render that follows the focus, unless something was typed meanwhile: a number has lost its
 * commas by then, and the selection with them. After the Enter of a scanner, Android may give the focus back at once.
 *
 * A phone also selects by itself, without waiting for a busy app. It may only do so with what the field held before it got
 * the focus: Android selects once more when the size of the field first changes, and the next key would replace what was
 * typed. Browsers would do the same to quickly typed text.
 */
function useSelecting({ selectTextOnFocus = false, value = '', onChangeText, onFocus, onBlur }: TextInputProps) {
  /** A new object for each focus. */
  const [focus, setFocus] = useState<object>();
  const isTyped = useRef(false);
  const select = useEffectEvent(() => {
    if (!isTyped.current) selectAll(value.length);
  });
  useEffect(() => {
    if (focus) select();
  }, [focus]);
  return {
    selectTextOnFocus: Platform.OS !== 'web' && selectTextOnFocus && value !== '' && !focus,
    onChangeText(text: string) {
      isTyped.current = true;
      onChangeText?.(text);
    },
    onFocus(event: FocusEvent) {
      isTyped.current = false;
      if (selectTextOnFocus) setFocus({});
      onFocus?.(event);
    },
    onBlur(event: BlurEvent) {
      setFocus(undefined);
      onBlur?.(event);
    },
  };
}
