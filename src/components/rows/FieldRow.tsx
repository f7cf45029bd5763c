import { type ReactNode, useEffect, useState } from 'react';
import {
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  type TextInputProps,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { LimitedInput } from '@/components/inputs/LimitedInput';
import { getLanguage, t } from '@/core/texts';
import { Chevron, NumberField, type NumberFieldProps, Text, TextField, type TextProps, Touchable } from '@/kit';
import { background_color, dark_color, divider_color, error_color, gray_tip_text, primary_color } from '@/kit/colors';
import { font_size_xs } from '@/kit/fontSizes';
import { DIVIDER_WIDTH, scaleSize } from '@/kit/units';

const HEIGHT = scaleSize(48);
const PADDING = scaleSize(13);
const TOUCH = 44;
const styles = StyleSheet.create({
  row: {
    width: '100%',
    minHeight: HEIGHT,
    paddingVertical: PADDING,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    borderBottomWidth: DIVIDER_WIDTH,
    borderColor: divider_color,
  },
  label: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  // As wide as its text, but some room is left for the value.
  share: { maxWidth: '62%', flexShrink: 1 },
  value: { flex: 1, minWidth: 0, alignItems: 'flex-end' },
  error: { borderColor: error_color, borderBottomWidth: 1 },
  focused: { borderColor: primary_color, borderBottomWidth: 1 },
  noLine: { borderBottomWidth: 0 },
  pressed: { backgroundColor: background_color },
  arrow: { marginRight: -4 },
  field: { width: '100%', padding: 0, fontSize: font_size_xs, color: dark_color, textAlign: 'right' },
  // In browsers too a long text makes its field grow.
  grows: { fieldSizing: 'content' } as TextStyle,
  read: { flexDirection: 'row', paddingVertical: scaleSize(5), gap: 8 },
  readLabel: { width: scaleSize(getLanguage() === 'en' ? 104 : 88) }, // six characters, or "Purchase date"
  // A field can be touched over 44 points, also on the smallest phones, but makes its row no higher than the others. 1
  // is the row's line.
  touch: { minHeight: TOUCH, marginVertical: (HEIGHT - 2 * PADDING - 1 - TOUCH) / 2 },
});

export interface FieldRowProps {
  label?: string;
  /** Before the label. */
  labelIcon?: ReactNode;
  /** A grey line below the label. */
  below?: string;
  /** After the label: a question mark that explains it. */
  labelExtra?: ReactNode;
  labelWidth?: DimensionValue;
  labelStyle?: StyleProp<TextStyle>;
  labelLook?: TextProps;
  /** Laid over the part of the label and the part of the value. */
  leftStyle?: StyleProp<ViewStyle>;
  rightStyle?: StyleProp<ViewStyle>;
  required?: boolean;
  /** Read-only: a grey label, no arrow. */
  fixed?: boolean;
  /** What is wrong: under the value, and the row's line turns red. */
  error?: string;
  focused?: boolean;
  divider?: boolean;
  /** The whole row is one button. */
  onPress?: () => void;
  disabled?: boolean;
  /** Opens something. */
  arrow?: boolean;
  children?: ReactNode;
  /** Behind the value: a unit, an icon. */
  after?: ReactNode;
  style?: StyleProp<ViewStyle>;
}
/** One line of a form: what it is at the left, the value at the right end. */
export function FieldRow({
  label,
  labelIcon,
  labelExtra,
  below,
  labelWidth,
  labelStyle,
  labelLook,
  leftStyle,
  rightStyle,
  required = false,
  fixed = false,
  error,
  focused = false,
  divider = true,
  onPress,
  disabled,
  arrow = false,
  children,
  after,
  style,
}: FieldRowProps) {
  const line = error ? styles.error : focused ? styles.focused : !divider && styles.noLine;
  const content = (
    <>
      {(label || labelIcon || labelExtra || required) && (
        <View
          style={[
            styles.label,
            labelWidth === undefined ? !leftStyle && styles.share : { width: labelWidth },
            leftStyle,
          ]}
        >
          {labelIcon}
          <Text size="xs" color={fixed ? 'gray_label' : 'dark'} {...labelLook} style={[{ flexShrink: 1 }, labelStyle]}>
            {required && (
              <Text size="inherit" color={error_color}>
                *
              </Text>
            )}
            {label}
            {Boolean(below) && (
              <Text size="xxs" color="light_gray">
                {`\n${below}`}
              </Text>
            )}
          </Text>
          {labelExtra}
        </View>
      )}
      <View style={[styles.value, rightStyle]}>
        {children}
        {Boolean(error) && (
          <Text role="alert" size="xxs" color="error" textAlign="right">
            {error}
          </Text>
        )}
      </View>
      {after}
      {arrow && (
        <View style={styles.arrow}>
          <Chevron />
        </View>
      )}
    </>
  );
  return onPress ? (
    <Touchable onPress={onPress} disabled={disabled} pressed={styles.pressed} style={[styles.row, line, style]}>
      {content}
    </Touchable>
  ) : (
    <View style={[styles.row, line, style]}>{content}</View>
  );
}

/** The value of a row, or what to do about it in grey. */
export const FieldText = ({
  text,
  hint = '',
  lines = 2,
  style,
}: {
  text?: string | number;
  hint?: string;
  lines?: number;
  style?: StyleProp<TextStyle>;
}) => {
  const empty = text === undefined || text === '';
  return (
    <Text size="xs" color={empty ? 'light_gray' : 'dark'} textAlign="right" numberOfLines={lines} style={style}>
      {empty ? hint.trim() : text}
    </Text>
  );
};
/** Behind a value that has one. */
export const FieldUnit = ({ children }: { children?: string }) =>
  Boolean(children) && (
    <Text size="xs" color="light_gray">
      {children}
    </Text>
  );

interface ReadProps {
  label: string;
  text: string;
  /** Opens more of it: the text is a link. */
  onPress?: () => void;
  after?: ReactNode;
}
/** A row of a read-only page: its value is right behind the label. */
export const FieldRead = ({ label, text, onPress, after }: ReadProps) => (
  <View style={styles.read}>
    <Text size="xs" color="gray_label" style={styles.readLabel}>
      {label}
    </Text>
    <Text
      {...(onPress && { role: 'link', onPress })}
      size="xs"
      color={onPress ? 'primary' : 'dark'}
      fontWeight={onPress && '500'}
      style={{ flex: 1 }}
    >
      {text || '-'}
    </Text>
    {after}
  </View>
);

/** The first drawing puts the cursor at the start, so that a long text shows its beginning; then it moves freely. */
export function useStartOfText(): TextInputProps['selection'] {
  const [selection, setSelection] = useState<TextInputProps['selection']>({ start: 0, end: 0 });
  useEffect(() => {
    const frame = requestAnimationFrame(() => setSelection(undefined));
    return () => cancelAnimationFrame(frame);
  }, []);
  return selection;
}

interface FieldProps extends Omit<FieldRowProps, 'children' | 'onPress' | 'arrow' | 'focused'> {
  unit?: string;
}
type FocusHandlers = Pick<TextInputProps, 'onFocus' | 'onBlur'>;
/** The frame of a row in which something is typed: its line turns blue meanwhile. */
function TypedRow({
  input,
  unit,
  after,
  children,
  ...row
}: Omit<FieldProps, 'children'> & { input: FocusHandlers; children: (handlers: FocusHandlers) => ReactNode }) {
  const [focused, setFocused] = useState(false);
  return (
    <FieldRow
      {...row}
      focused={focused}
      after={
        <>
          <FieldUnit>{unit}</FieldUnit>
          {after}
        </>
      }
    >
      {children({
        onFocus: (event) => {
          setFocused(true);
          input.onFocus?.(event);
        },
        onBlur: (event) => {
          setFocused(false);
          input.onBlur?.(event);
        },
      })}
    </FieldRow>
  );
}
export function FieldInput({ input, ...row }: FieldProps & { input: TextInputProps }) {
  const selection = useStartOfText();
  const { value, maxLength: max, onChangeText, ...rest } = input;
  return (
    <TypedRow {...row} input={input}>
      {(focusHandlers) => {
        const props = {
          'aria-label': row.label,
          placeholder: t('please_enter'),
          placeholderTextColor: gray_tip_text,
          selection,
          ...rest,
          ...focusHandlers,
          style: [styles.field, input.multiline ? styles.grows : styles.touch, input.style],
        };
        // By "in": a field whose text is still undefined stays the same one when the text comes.
        return 'value' in input ? (
          <LimitedInput {...props} value={value} max={max} onText={(typed) => onChangeText?.(typed)} />
        ) : (
          <TextField {...props} maxLength={max} onChangeText={onChangeText} />
        );
      }}
    </TypedRow>
  );
}
export const FieldNumber = ({ input, ...row }: FieldProps & { input: NumberFieldProps }) => (
  <TypedRow {...row} input={input}>
    {(focusHandlers) => (
      <NumberField
        aria-label={row.label}
        placeholder={t('please_enter')}
        {...input}
        {...focusHandlers}
        style={[styles.field, styles.touch, input.style]}
      />
    )}
  </TypedRow>
);
