// A row for all kinds of values. Pages take FieldRow, or SettingRow where it opens something.
import type { ReactNode } from 'react';
import {
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { t } from '@/core/texts';
import {
  CheckBox,
  CheckIcon,
  type NumberFieldProps,
  NumberInput,
  Switch,
  Text,
  type TextColor,
  type TextProps,
  type TextSize,
  Touchable,
} from '@/kit';
import { scaleSize } from '@/kit/units';
import { ChipGroup } from '../buttons/ChipGroup';
import { FieldInput, FieldNumber, FieldRow, type FieldRowProps } from '../rows/FieldRow';

const styles = StyleSheet.create({
  row: { minHeight: 0 },
  // A long label takes a second line, never the place of its switch.
  wraps: { flexShrink: 1 },
  whole: { flex: 0, flexGrow: 1, flexShrink: 0, flexBasis: 'auto' },
  radios: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end' },
  radio: { flexDirection: 'row', alignItems: 'center', minHeight: 24 },
});

export interface RadioOption {
  label: string;
  value: string | number | boolean;
}
interface NumberProps {
  value?: string | number;
  onChange?: (text: string) => void;
  precision?: number;
  min?: number | string;
  maxValue?: number | string;
  inputProps?: Omit<NumberFieldProps, 'value'> & { onChangeText?: (text: string) => void };
}
type Kind =
  | 'text'
  | 'select'
  | 'textInput'
  | 'numberInput'
  | 'stepNumberInput'
  | 'switch'
  | 'checkbox'
  | 'radio'
  | 'listChoices';
export interface CardRowProps {
  label?: string;
  labelIcon?: ReactNode;
  labelWidth?: DimensionValue;
  labelSize?: TextSize | number;
  labelColor?: TextColor | (string & {});
  labelFontWeight?: TextStyle['fontWeight'];
  isRequired?: boolean;
  /** Right after the label. */
  keyTextExtra?: ReactNode;
  type?: Kind;
  value?: string | number | boolean;
  valueColor?: TextColor | (string & {});
  valueSize?: TextSize | number;
  valueFontWeight?: TextStyle['fontWeight'];
  valueWidth?: DimensionValue;
  numberOfLines?: number;
  textProps?: TextProps;
  valuePress?: () => void;
  /** What an empty "select" says. */
  placeholder?: string;
  disabled?: boolean;
  /** "normal", or plain units. */
  paddingVertical?: 'normal' | number;
  rowOuterPadding?: StyleProp<ViewStyle>;
  showDivider?: boolean;
  /** Makes the whole row a button. */
  onTouch?: () => void;
  /** After the value. */
  otherContent?: ReactNode;
  /** Between a radio mark and its text. */
  iconLeft?: number;
  onSelect?: () => void;
  onSwitch?: (on: boolean) => void;
  onCheck?: () => void;
  onRadio?: (value: RadioOption['value']) => void;
  /** Called with the pressed option of a "listChoices" row. */
  onListChoicesChange?: (option: RadioOption) => void;
  options?: readonly RadioOption[];
  radioStyle?: StyleProp<ViewStyle>;
  radioItemStyle?: StyleProp<ViewStyle>;
  inputProps?: TextInputProps;
  textInputUnix?: string;
  numberProps?: NumberProps;
  baseNumberInputUnix?: string;
}
/** One line of a card: a label, and a value to read, to choose or to type. */
export function CardRow(props: CardRowProps) {
  const {
    label = '',
    labelIcon,
    labelWidth = scaleSize(100),
    labelSize = 'xs',
    labelColor,
    labelFontWeight,
    isRequired,
    keyTextExtra,
    type = 'text',
    disabled = false,
    paddingVertical,
    rowOuterPadding,
    showDivider = false,
    onTouch,
    otherContent,
    onSelect,
    inputProps = {},
    textInputUnix,
    numberProps = {},
    baseNumberInputUnix,
  } = props;
  const space = paddingVertical ?? (type === 'text' ? scaleSize(5) : 'normal');
  const row: FieldRowProps = {
    label,
    labelIcon,
    labelExtra: keyTextExtra,
    labelWidth,
    labelLook: {
      size: labelSize,
      color: labelColor ?? (type === 'text' ? 'gray_label' : 'dark'),
      fontWeight: labelFontWeight,
      left: labelIcon ? scaleSize(10) : undefined,
    },
    required: isRequired,
    divider: showDivider,
    after: otherContent,
    onPress: onTouch,
    style: [styles.row, { paddingVertical: space === 'normal' ? scaleSize(15) : space }, rowOuterPadding],
  };
  if (type === 'textInput')
    return <FieldInput {...row} unit={textInputUnix} input={{ editable: !disabled, ...inputProps }} />;
  if (type === 'numberInput') {
    const { value, onChange, precision, min, maxValue, inputProps: input } = numberProps;
    const number = { value, onNumber: onChange, precision, min, max: maxValue, editable: !disabled };
    return <FieldNumber {...row} unit={baseNumberInputUnix} input={{ ...number, ...input }} />;
  }
  const ticks = (type === 'switch' || type === 'checkbox') && { leftStyle: styles.wraps, rightStyle: styles.whole };
  const opens = type === 'select' && { onPress: onTouch ?? onSelect, disabled, arrow: !disabled };
  return (
    <FieldRow {...row} {...ticks} {...opens}>
      <Value {...props} type={type} />
    </FieldRow>
  );
}

function Value({
  type,
  label = '',
  value = '',
  valueColor,
  valueSize = 'xs',
  valueFontWeight,
  valueWidth,
  numberOfLines,
  textProps,
  valuePress,
  placeholder = t('please_select'),
  disabled,
  iconLeft = scaleSize(5),
  onSwitch,
  onCheck,
  onRadio,
  onListChoicesChange,
  options = [],
  radioStyle,
  radioItemStyle,
  inputProps,
  numberProps = {},
}: CardRowProps): ReactNode {
  if (type === 'switch') return <Switch label={label} value={value === true} disabled={disabled} onChange={onSwitch} />;
  if (type === 'checkbox')
    return (
      <CheckBox type="squareCheckbox" label={label} value={value === true} disabled={disabled} onChange={onCheck} />
    );
  if (type === 'stepNumberInput') {
    const { value: count, precision, maxValue, onChange, inputProps: input } = numberProps;
    const change = input?.onChangeText ?? inputProps?.onChangeText ?? onChange;
    return (
      <NumberInput
        label={label}
        width={130}
        value={count}
        precision={precision}
        max={maxValue}
        editable={!disabled}
        onValueChange={(next) => change?.(next)}
      />
    );
  }
  if (type === 'listChoices')
    return (
      <ChipGroup
        options={options}
        value={value}
        disabled={disabled}
        onChoose={(option) => onListChoicesChange?.(option)}
      />
    );
  if (type === 'radio')
    return (
      <View role="radiogroup" aria-label={label} style={[styles.radios, radioStyle]}>
        {options.map((option) => (
          <Touchable
            key={String(option.value)}
            role="radio"
            aria-checked={option.value === value}
            disabled={disabled}
            hitSlop={{ top: 10, bottom: 10, left: 6, right: 6 }}
            onPress={() => onRadio?.(option.value)}
            style={[styles.radio, { marginLeft: scaleSize(26), gap: iconLeft }, radioItemStyle]}
          >
            <CheckIcon shape="round" size={20} checked={option.value === value} grey={disabled} />
            <Text size="xs" color="dark">
              {option.label}
            </Text>
          </Touchable>
        ))}
      </View>
    );
  const empty = type === 'select' && value === '';
  return (
    <Text
      size={valueSize}
      color={valueColor ?? (empty ? 'light_gray' : 'dark')}
      fontWeight={valueFontWeight}
      width={valueWidth}
      numberOfLines={numberOfLines}
      textAlign="right"
      onPress={valuePress}
      {...textProps}
    >
      {empty ? placeholder.trim() : String(value)}
    </Text>
  );
}
