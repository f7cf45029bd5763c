import type { ComponentProps, ReactNode, Ref } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { Text, TextField, Touchable } from '@/kit';
import { border_color, dark_color, error_color, gray_tip_text, primary_color, white_color } from '@/kit/colors';
import { font_size } from '@/kit/fontSizes';
import { scaleSize } from '@/kit/units';
import type { LoginType } from './rules';

const styles = StyleSheet.create({
  tabs: { flexDirection: 'row', backgroundColor: white_color, marginBottom: scaleSize(10) },
  tab: { flex: 1, height: scaleSize(44), alignItems: 'center', justifyContent: 'center' },
  mark: {
    position: 'absolute',
    bottom: 0,
    width: scaleSize(32),
    height: 3,
    borderRadius: 2,
    backgroundColor: primary_color,
  },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: scaleSize(54),
    borderBottomWidth: 1,
    borderColor: border_color,
  },
  focused: { borderColor: primary_color },
  wrong: { borderColor: error_color },
  why: { marginTop: scaleSize(4) },
  label: { width: scaleSize(70) },
  input: {
    flex: 1,
    minWidth: 0,
    marginLeft: scaleSize(3),
    height: scaleSize(44),
    padding: 0,
    fontSize: font_size,
    color: dark_color,
  },
});

interface TabsProps {
  tabs: readonly { key: LoginType; title: string }[];
  loginType: LoginType;
  onChange: (key: LoginType) => void;
}
export const Tabs = ({ tabs, loginType, onChange }: TabsProps) => (
  <View role="tablist" style={styles.tabs}>
    {tabs.map(({ key, title }) => (
      <Touchable
        key={key}
        role="tab"
        aria-selected={key === loginType}
        style={styles.tab}
        onPress={() => onChange(key)}
      >
        <Text size="sm" fontWeight="700" color={key === loginType ? 'primary' : 'light_gray'}>
          {title}
        </Text>
        {key === loginType && <View style={styles.mark} />}
      </Touchable>
    ))}
  </View>
);

interface FieldInputProps extends ComponentProps<typeof TextField> {
  keyText: string;
  focused?: boolean;
  /** Why it was refused. */
  wrong?: string;
  Right?: ReactNode;
  ref?: Ref<TextInput>;
}
export const FieldInput = ({ keyText, focused, wrong, Right, ...input }: FieldInputProps) => (
  <>
    <View style={[styles.row, focused && styles.focused, Boolean(wrong) && styles.wrong]}>
      <Text size="xs" color="dark" style={styles.label}>
        {keyText}
      </Text>
      <TextField
        aria-label={keyText}
        placeholderTextColor={gray_tip_text}
        returnKeyType="done"
        style={styles.input}
        selectTextOnFocus
        {...input}
      />
      {Right}
    </View>
    {Boolean(wrong) && (
      <Text size="xxs" color="error" style={styles.why}>
        {wrong}
      </Text>
    )}
  </>
);
