import { StyleSheet, type ViewStyle } from 'react-native';
import { t } from '@/core/texts';
import { DefaultText } from '../Text';
import { scaleSize } from '../units';
import { Glyph, type GlyphName } from './Glyph';
import { Press } from './Press';

const styles = StyleSheet.create({
  button: { minWidth: 44, minHeight: 44, marginLeft: 2, alignItems: 'center', justifyContent: 'center' },
  first: { alignSelf: 'flex-start', paddingRight: scaleSize(20) },
});
export interface BackButtonProps {
  onPress?: () => void;
  /** Above the icon. */
  title?: string;
  onlyText?: boolean;
  icon?: GlyphName;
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
    <Press aria-label={title || t('back')} onPress={onPress} style={[styles.button, style]}>
      {Boolean(title) && (
        <DefaultText size="normal" color={titleColor}>
          {title}
        </DefaultText>
      )}
      {!onlyText && <Glyph name={icon} size={24} weight={2} color={iconColor} />}
    </Press>
  );
