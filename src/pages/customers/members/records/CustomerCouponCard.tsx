import { View } from 'react-native';
import { StateLabel } from '@/components/badges/StateLabel';
import { Button } from '@/components/buttons/Button';
import { cardStyles } from '@/components/cards/cardStyles';
import { COUPON_KINDS } from '@/core/constants/coupons';
import { nameIn, t, type TextKey } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { grey_color } from '@/kit/colors';
import type { ListCardContext } from '@/machines/lists/description';
import type { CustomerTicket } from '../api';

/** A coupon that can be used has no sign; neither has a state that is new. */
export const CustomerTicketState: Readonly<Record<string, { label: TextKey; sign?: TextKey; colour?: string }>> = {
  UN_USE: { label: 'not_used' },
  GIVING: { label: 'gifting', sign: 'gifting', colour: '#9A5B00' },
  GAVE: { label: 'gave', sign: 'gave', colour: '#9A5B00' },
  USED: { label: 'used', sign: 'used' },
  EXPIRED: { label: 'expired1', sign: 'expired1' },
  STOP: { label: 'deactivated', sign: 'deactivated' },
};
const isUsable = ({ ticket_state }: CustomerTicket): boolean => !CustomerTicketState[ticket_state]?.sign;
const ProductEnum: Readonly<Record<string, TextKey>> = {
  ALL_PRODUCT: 'all_items',
  APPOINT_PRODUCT_COLLECTION: 'part_product',
  APPOINT_PRODUCT: 'part_product',
  EXCLUDE_PRODUCT: 'part_product',
  APPOINT_PRODUCT_VARIANT: 'part_product',
};

interface Props {
  discountDetail: CustomerTicket;
  card: Pick<ListCardContext<never>, 'pressProps' | 'checkbox'>;
  /** Absent: it can't be written off here. */
  onWriteOffPress?: () => void;
}
/** A coupon in a customer's hands, or one that could come there. */
export function CustomerCouponCard({ discountDetail: ticket, card: { pressProps, checkbox }, onWriteOffPress }: Props) {
  const { discount } = ticket.discount_ticket;
  const state = CustomerTicketState[ticket.ticket_state];
  const content = (
    <>
      <View style={cardStyles.head}>
        <Text size="xxs" color="grey" style={{ flex: 1 }}>
          {ticket.created_at}
        </Text>
        {state?.sign && <StateLabel state={{ code: 0, name: state.sign, colour: state.colour ?? grey_color }} />}
        <Text size="xs" color="dark" fontWeight="500">
          {nameIn(COUPON_KINDS, discount.discount_type)}
        </Text>
      </View>
      <View style={cardStyles.line}>
        <View style={{ flex: 1 }}>
          <Text size="sm" color="dark" fontWeight="700" numberOfLines={2}>
            {discount.discount_title}
          </Text>
          <Text size="xs" color="grey" top={4}>
            {[ticket.ticket_code, nameIn(ProductEnum, discount.discount_suitable_to)].filter(Boolean).join('  ')}
          </Text>
        </View>
        {checkbox}
        {onWriteOffPress && isUsable(ticket) && (
          <Button kind="second" text={t('write_off')} style={cardStyles.button} onPress={onWriteOffPress} />
        )}
      </View>
    </>
  );
  return checkbox ? (
    <Touchable {...pressProps} style={cardStyles.card}>
      {content}
    </Touchable>
  ) : (
    <View style={cardStyles.card}>{content}</View>
  );
}
