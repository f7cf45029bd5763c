import { type Ref, useCallback, useEffect, useMemo, useRef } from 'react';
import type { TextInput } from 'react-native';

/** The fields of a list's rows: Enter goes on to the next row. */
export interface Fields {
  register(variant: string, field: TextInput | null): void;
  focusNext(variant: string): void;
}
/** For the row's field. */
export function useField(fields: Fields | undefined, variant: string): { ref?: Ref<TextInput>; onNext?(): void } {
  const ref = useCallback((field: TextInput | null) => fields?.register(variant, field), [fields, variant]);
  const onNext = useCallback(() => fields?.focusNext(variant), [fields, variant]);
  return fields ? { ref, onNext } : {};
}
/** `variants`: of the rows, from the top. */
export function useFields(variants: readonly string[]): Fields {
  const latestVariants = useRef(variants);
  useEffect(() => void (latestVariants.current = variants));
  return useMemo(() => {
    const inputs = new Map<string, TextInput>();
    return {
      register(variant, field) {
        if (field) inputs.set(variant, field);
        else inputs.delete(variant);
      },
      focusNext(variant) {
        const at = latestVariants.current.lastIndexOf(variant); // a page may begin with the end of the one before it
        const nextInput = inputs.get(latestVariants.current[at + 1] ?? '');
        if (nextInput) nextInput.focus();
        else inputs.get(variant)?.blur();
      },
    };
  }, []);
}
