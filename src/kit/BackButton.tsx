import { StyleSheet, type ViewStyle } from 'react-native';
import { t } from '@/core/texts';
import { Icon, type IconName } from './Icon';
import { DefaultText } from './Text';
import { Touchable } from './Touchable';
import { scaleSize } from './units';

const styles = StyleSheet.create({
  button: { minWidth: 44, minHeight: 44, marginLeft: 2, alignItems: 'center', justifyContent: 'center' },
  first: { alignSelf: 'flex-start', paddingRight: scaleSize(20) },
});
export interface BackButtonProps {
  onPress?: () => void;
  /** Above the icon. */
  title?: string;
  onlyText?: boolean;
  icon?: IconName;
  isHide?: boolean;
}
export const BackButton = ({
  onPress,
  title,
  onlyText = false,
  icon = 'left',
  isHide = false,
  titleColor,
  iconColor,
  style,
}: BackButtonProps & { titleColor: string; iconColor: string; style?: ViewStyle }) =>
  isHide ? null : (
    <Touchable aria-label={title || t('back')} onPress={onPress} style={[styles.button, style]}>
      {Boolean(title) && (
        <DefaultText size="normal" color={titleColor}>
          {title}
        </DefaultText>
      )}
      {!onlyText && <Icon name={icon} size={24} weight={2} color={iconColor} />}
    </Touchable>
  );
