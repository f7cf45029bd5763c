import { t } from '@/core/texts';
import { Icon, Touchable } from '@/kit';
import { gray_tip_text } from '@/kit/colors';

/** At the end of a card's title: changes what the card shows. */
export const EditButton = ({ of, onPress }: { of: string; onPress: () => void }) => (
  <Touchable aria-label={`${t('edit')} ${of}`} hitSlop={13} onPress={onPress}>
    <Icon name="edit" color={gray_tip_text} />
  </Touchable>
);
