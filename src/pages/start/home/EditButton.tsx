import { t } from '@/core/texts';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { gray_tip_text } from '@/kit/constants';

/** At the end of a card's title: changes what the card shows. */
export const EditButton = ({ of, onPress }: { of: string; onPress: () => void }) => (
  <Press aria-label={`${t('edit')} ${of}`} hitSlop={13} onPress={onPress}>
    <Glyph name="edit" color={gray_tip_text} />
  </Press>
);
