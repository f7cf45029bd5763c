import { type Ref, useCallback, useEffect, useMemo, useRef } from 'react';
import type { TextInput } from 'react-native';
import type { Line } from '../kind';

/** The fields of a list's rows: Enter goes on to the next line. */
export interface Fields {
  hold(variant: string, field: TextInput | null): void;
  next(variant: string): void;
}
/** For the row's field. */
export function useField(fields: Fields | undefined, variant: string): { ref?: Ref<TextInput>; onNext?(): void } {
  const ref = useCallback((field: TextInput | null) => fields?.hold(variant, field), [fields, variant]);
  const onNext = useCallback(() => fields?.next(variant), [fields, variant]);
  return fields ? { ref, onNext } : {};
}
export function useFields(lines: readonly Line[]): Fields {
  const latestLines = useRef(lines);
  useEffect(() => void (latestLines.current = lines));
  return useMemo(() => {
    const inputs = new Map<string, TextInput>();
    return {
      hold(variant, field) {
        if (field) inputs.set(variant, field);
        else inputs.delete(variant);
      },
      next(variant) {
        const at = latestLines.current.findIndex((line) => line.product_variant_id === variant);
        const nextInput = inputs.get(latestLines.current[at + 1]?.product_variant_id ?? '');
        if (nextInput) nextInput.focus();
        else inputs.get(variant)?.blur();
      },
    };
  }, []);
}
