import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { Modal } from '@/core/overlay';
import { t } from '@/core/texts';
import { Icon, Touchable } from '@/kit';

const styles = StyleSheet.create({
  question: { width: 16, height: 16, alignItems: 'center', justifyContent: 'center', alignSelf: 'center' },
});
const tints = { white: '#333', light_gray: '#999' };
interface AlertTipIconProps {
  content: ReactNode;
  whiteOrBlack?: keyof typeof tints | 'black';
  customIcon?: ReactNode;
  color?: string;
}
/** A question mark that explains a field. */
export const AlertTipIcon = ({ content, whiteOrBlack = 'black', customIcon, color }: AlertTipIconProps) => (
  <Touchable
    aria-label={t('explain')}
    hitSlop={14}
    onPress={() => Modal.alert(t('alert'), content, [{ text: t('i_see') }])}
    style={styles.question}
  >
    {customIcon ?? (
      <Icon
        name="question"
        size={16}
        color={color?.trim() || (whiteOrBlack === 'black' ? undefined : tints[whiteOrBlack])}
      />
    )}
  </Touchable>
);
