// Why orders are cancelled, and why money goes back. The chosen text is stored in the language of whoever chose it.
import { allTexts, t, type TextKey } from '@/core/texts';

export const cancelReasons: readonly TextKey[] = [
  'customer_changed_cancelled_order',
  'fraudulent_order',
  'item_not_available',
  'payment_declined',
  'other',
];
export const returnReasons: Readonly<Record<'EXPRESS' | 'other', readonly TextKey[]>> = {
  EXPRESS: [
    'return_reason_product_not_match',
    'return_reason_bad',
    'return_reason_not_delivery',
    'return_reason_delivery_over_time',
    'return_reason_not_receive',
    'return_reason_not_like',
    'return_reason_other',
  ],
  other: ['return_reason_more', 'return_reason_quality', 'return_reason_other'],
};
export const refundReasons: readonly TextKey[] = ['goods_damaged', 'goods_ulty'];
const allReasons = [...cancelReasons, ...Object.values(returnReasons).flat(), ...refundReasons];
/** A stored reason in the language of the user; other texts stay as they are. */
export const reasonText = (stored = ''): string => {
  const key = allReasons.find((one) => allTexts()[one]?.includes(stored));
  return key ? t(key) : stored;
};
