import { KeyboardAvoidingView, type KeyboardAvoidingViewProps, Platform } from 'react-native';

/** Lifts its content above the keyboard on iPhones; Android makes room by itself. */
export const KeyboardSpace = (props: Omit<KeyboardAvoidingViewProps, 'behavior'>) => (
  <KeyboardAvoidingView behavior={Platform.OS === 'ios' ? 'padding' : undefined} {...props} />
);
