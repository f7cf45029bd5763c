import { memo, useCallback, useState } from 'react';
import { Pressable, StyleSheet, Switch, Text, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { color, style } from '@/kit/parts';
import { scaleSize } from '@/kit/units';
import { pickDay, pickTime } from '../dates/pickDay';
import { chooseFromSheet } from '../sheets';
import { FieldInput, FieldRow, type FieldRowProps, FieldText } from './FieldRow';
import { type Errors, errorsOf, isNumberText, type Row, shownRows, tidyNumber } from './rows';

export interface FormState<V> {
  rows: readonly Row<V>[];
  values: V;
  errors: Errors<V>;
  dirty: boolean;
  change: (key: keyof V, value: V[keyof V]) => void;
  /** Marks what is wrong; true when nothing is. */
  check: () => boolean;
}
export function useForm<V extends object>(rows: readonly Row<V>[], initial: V): FormState<V> {
  const [start] = useState(initial);
  const [values, setValues] = useState(initial);
  const [errors, setErrors] = useState<Errors<V>>({});
  const change = useCallback((key: keyof V, value: V[keyof V]) => {
    setValues((was) => ({ ...was, [key]: value }));
    setErrors((was) => (was[key] ? { ...was, [key]: undefined } : was));
  }, []);
  const check = () => {
    const found = errorsOf(rows, values);
    setErrors(found);
    return !Object.keys(found).length;
  };
  return { rows, values, errors, dirty: values !== start, change, check };
}

/** The rows of a form, to stand in a card. */
export const FormRows = <V extends object>({ form: { rows, values, errors, change } }: { form: FormState<V> }) => {
  const shown = shownRows(rows, values);
  return shown.map((row, at) => (
    <FormRow
      key={row.key}
      row={row as unknown as AnyRow}
      value={values[row.key] as AnyValue}
      error={errors[row.key]}
      divider={at < shown.length - 1}
      change={change as AnyChange}
    />
  ));
};

// Inside, a row no longer knows its record: the description has already been checked against it.
type AnyValue = string | boolean | undefined;
type AnyRow = Row<Record<string, string | boolean>>;
type AnyChange = (key: string, value: AnyValue) => void;
interface RowProps {
  row: AnyRow;
  value: AnyValue;
  error?: string;
  divider: boolean;
  change: AnyChange;
}
const FormRow = memo(function FormRow({ row, value, error, divider, change: changeOne }: RowProps) {
  const go = useAppNavigation();
  const change = (next: AnyValue) => changeOne(row.key, next);
  const label = t(row.label);
  const text = String(value ?? '');
  const frame: FieldRowProps = { label, required: row.required, fixed: row.readOnly, error, divider };
  const opens = (shown: string, open: () => unknown) => (
    <FieldRow {...frame} onPress={row.readOnly ? undefined : () => void open()} arrow={!row.readOnly}>
      <FieldText text={shown} hint={row.readOnly ? '' : t('please_select')} />
    </FieldRow>
  );
  switch (row.kind) {
    case 'switch':
      return (
        <FieldRow {...frame}>
          <Switch aria-label={label} value={value === true} disabled={row.readOnly} onValueChange={change} />
        </FieldRow>
      );
    case 'select':
      return opens(value ? row.text(value as string) : '', () => row.open(go, value as string, change));
    case 'date':
      return opens(text, async () => {
        const chosen = await (row.time ? pickTime : pickDay)({ title: label, selected: text });
        if (chosen) change(chosen);
      });
    case 'options': {
      const options = (row.options as readonly { label: TextKey; value: AnyValue }[]).map((option) => ({
        label: t(option.label),
        value: option.value,
      }));
      if (row.sheet || options.length > 3)
        return opens(options.find((option) => option.value === value)?.label ?? '', async () => {
          const chosen = await chooseFromSheet(label, options, value);
          if (chosen !== undefined) change(chosen);
        });
      return (
        <FieldRow {...frame}>
          <OptionButtons
            options={options}
            value={value}
            disabled={row.readOnly}
            onChoose={(one) => change(one.value)}
          />
        </FieldRow>
      );
    }
    case 'text':
    case 'lines':
    case 'number': {
      const unit = 'unit' in row ? row.unit : undefined;
      if (row.readOnly)
        return (
          <FieldRow
            {...frame}
            after={unit ? <Text style={[style.text, { color: color.tip }]}>{unit}</Text> : undefined}
          >
            <FieldText text={text} />
          </FieldRow>
        );
      if (row.kind === 'number')
        return (
          <FieldInput
            {...frame}
            unit={unit}
            input={{
              value: text,
              inputMode: 'decimal',
              selectTextOnFocus: true,
              onChangeText: (next) => isNumberText(next, row.decimals) && change(next),
              onBlur: () => tidyNumber(text) !== text && change(tidyNumber(text)),
            }}
          />
        );
      return (
        <FieldInput
          {...frame}
          unit={unit}
          input={{
            value: text,
            onChangeText: change,
            maxLength: row.max,
            multiline: row.kind === 'lines',
            secureTextEntry: row.kind === 'text' && row.secret,
            placeholder: row.placeholder ? t(row.placeholder) : undefined,
          }}
        />
      );
    }
  }
});

const look = StyleSheet.create({
  options: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: scaleSize(5) },
  option: {
    minWidth: scaleSize(66),
    minHeight: scaleSize(36),
    paddingHorizontal: scaleSize(8),
    borderWidth: 1,
    borderColor: color.page,
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.page,
  },
  on: { borderColor: color.primary, backgroundColor: '#F8FAFF' },
});
/** A choice of a few, side by side in a row. */
export const OptionButtons = <O extends { label: string; value: unknown }>({
  options,
  value,
  disabled = false,
  onChoose,
}: {
  options: readonly O[];
  value?: O['value'];
  disabled?: boolean;
  onChoose: (option: O) => void;
}) => (
  <View style={look.options}>
    {options.map((option) => {
      const on = option.value === value;
      return (
        <Pressable
          key={String(option.value)}
          role="radio"
          aria-checked={on}
          disabled={disabled}
          onPress={() => onChoose(option)}
          style={[look.option, on && look.on]}
        >
          <Text style={[style.text, { color: disabled ? color.off : on ? color.primary : color.grey }]}>
            {option.label}
          </Text>
        </Pressable>
      );
    })}
  </View>
);
