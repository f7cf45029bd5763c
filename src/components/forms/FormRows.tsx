import { memo, useCallback, useState } from 'react';
import { View } from 'react-native';
import { isEqual } from '@/core/equal';
import { useAppNavigation } from '@/core/navigation';
import { t, type TextKey } from '@/core/texts';
import { Switch } from '@/kit';
import { pickDay, pickTime } from '../dates/pickDay';
import { chooseFromSheet } from '../sheets';
import { AlertTipIcon } from '../blocks/AlertTipIcon';
import { FieldInput, FieldNumber, FieldRow, type FieldRowProps, FieldText, FieldUnit } from './FieldRow';
import { OptionButtons } from './OptionButtons';
import { type Errors, errorsOf, type Row, shownRows } from './rows';

export interface FormState<V> {
  rows: readonly Row<V>[];
  values: V;
  errors: Errors<V>;
  dirty: boolean;
  change: (key: keyof V, value: V[keyof V]) => void;
  /** Marks what is wrong; true when nothing is. */
  check: () => boolean;
  /** Where each row begins, below the top of the first. */
  places: Map<string, number>;
}
export function useForm<V extends object>(rows: readonly Row<V>[], initial: V): FormState<V> {
  const [start] = useState(initial);
  const [places] = useState(() => new Map<string, number>());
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
  return { rows, values, errors, dirty: !isEqual(values, start), change, check, places };
}

/** The rows of a form, to stand in a card. */
export const FormRows = <V extends object>({
  form: { rows, values, errors, change, places },
}: {
  form: FormState<V>;
}) => {
  const shown = shownRows(rows, values);
  return shown.map((row, at) => (
    <View key={row.key} onLayout={({ nativeEvent: { layout } }) => places.set(row.key, layout.y)}>
      <FormRow
        row={row as unknown as AnyRow}
        value={values[row.key] as AnyValue}
        error={errors[row.key]}
        divider={at < shown.length - 1}
        change={change as AnyChange}
      />
    </View>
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
  const frame: FieldRowProps = {
    label,
    labelExtra: row.help && <AlertTipIcon content={t(row.help)} whiteOrBlack="light_gray" />,
    required: row.required,
    fixed: row.readOnly,
    error,
    divider,
  };
  const opens = (shown: string, open: () => unknown) => (
    <FieldRow {...frame} onPress={row.readOnly ? undefined : () => void open()} arrow={!row.readOnly}>
      <FieldText text={shown} hint={row.readOnly ? '' : t('please_select')} />
    </FieldRow>
  );
  switch (row.kind) {
    case 'switch':
      return (
        <FieldRow {...frame}>
          <Switch label={label} value={value === true} disabled={row.readOnly} onChange={change} />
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
          <FieldRow {...frame} after={<FieldUnit>{unit}</FieldUnit>}>
            <FieldText text={text} />
          </FieldRow>
        );
      if (row.kind === 'number')
        return (
          <FieldNumber
            {...frame}
            unit={unit}
            input={{ value: text, onNumber: change, precision: row.decimals, min: row.min, max: row.max }}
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
