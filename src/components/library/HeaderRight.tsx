import { type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '@/core/texts';
import { Dots } from '@/kit/base/Dots';
import { Glyph, type GlyphName } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { dark_color, light_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';

const styles = StyleSheet.create({
  button: { minWidth: 44, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', marginRight: scaleSize(17) },
});
interface HeaderRightProps {
  onPress?: () => void;
  disabled?: boolean;
  /** Three dots. False: with `isIcons` a row of icons that is one button, otherwise the filter icon. */
  isEllipsis?: boolean;
  isIcons?: boolean;
  addIcons?: boolean;
  batchIcons?: boolean;
  deleteIcons?: boolean;
  downloadIcons?: boolean;
  otherContainStyle?: StyleProp<ViewStyle>;
  otherDotStyle?: StyleProp<ViewStyle>;
  otherImagestyle?: StyleProp<ViewStyle>;
  /** What it does, for those who can't see the picture. */
  label?: string;
}
/** The button at the right end of the bar. */
export function HeaderRight({
  onPress,
  disabled,
  isEllipsis = true,
  isIcons = false,
  addIcons = false,
  batchIcons = false,
  deleteIcons = false,
  downloadIcons = false,
  otherContainStyle,
  otherDotStyle,
  otherImagestyle,
  label,
}: HeaderRightProps) {
  if (isEllipsis)
    return (
      <Press aria-label={label ?? t('more')} onPress={onPress} style={styles.button}>
        <Dots color={dark_color} style={[styles.row, otherContainStyle]} dotStyle={otherDotStyle} />
      </Press>
    );
  const icon = (name: GlyphName, style?: StyleProp<ViewStyle>): ReactNode => (
    <View style={style}>
      <Glyph name={name} size={scaleSize(20)} color={disabled ? light_color : dark_color} />
    </View>
  );
  if (!isIcons)
    return (
      <Press aria-label={label ?? t('filter')} disabled={disabled} onPress={onPress} style={styles.button}>
        {icon('filter', [{ marginRight: scaleSize(18) }, otherImagestyle])}
      </Press>
    );
  const names = [
    addIcons && 'add',
    batchIcons && 'edit',
    deleteIcons && 'delete',
    downloadIcons && 'download',
  ] as const;
  const actions = names.filter((name) => name !== false);
  return (
    <Press
      aria-label={label ?? actions.map((name) => t(name)).join(' ')}
      disabled={disabled}
      onPress={onPress}
      style={styles.button}
    >
      <View style={[styles.row, addIcons && { marginRight: scaleSize(10) }, otherContainStyle]}>
        {addIcons && icon('plus', [{ marginRight: scaleSize(18) }, otherImagestyle])}
        {batchIcons && icon('edit')}
        {deleteIcons && icon('trash', otherImagestyle)}
        {downloadIcons && icon('download', otherImagestyle)}
      </View>
    </Press>
  );
}
