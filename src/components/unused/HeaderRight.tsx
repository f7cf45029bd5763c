import { type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { t } from '@/core/texts';
import { Icon, type IconName, Touchable } from '@/kit';
import { dark_color, disable_color } from '@/kit/colors';
import { Dots } from '@/kit/Dots';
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
      <Touchable aria-label={label ?? t('more')} onPress={onPress} style={styles.button}>
        <Dots color={dark_color} style={[styles.row, otherContainStyle]} dotStyle={otherDotStyle} />
      </Touchable>
    );
  const icon = (name: IconName, style?: StyleProp<ViewStyle>): ReactNode => (
    <View style={style}>
      <Icon name={name} size={scaleSize(20)} color={disabled ? disable_color : dark_color} />
    </View>
  );
  if (!isIcons)
    return (
      <Touchable aria-label={label ?? t('filter')} disabled={disabled} onPress={onPress} style={styles.button}>
        {icon('filter', [{ marginRight: scaleSize(18) }, otherImagestyle])}
      </Touchable>
    );
  const names = [
    addIcons && 'add',
    batchIcons && 'edit',
    deleteIcons && 'delete',
    downloadIcons && 'download',
  ] as const;
  const actions = names.filter((name) => name !== false);
  return (
    <Touchable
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
    </Touchable>
  );
}
