import type { TextKey } from '@/core/texts';
import type { Receipts } from './api';

/** What money was taken in for. The first one is all of it. */
export const KINDS: readonly (readonly [keyof Receipts, TextKey])[] = [
  ['sub_total', 'subtotal_of_receipts'],
  ['business_revenue', 'operating_revenue'],
  ['deposit', 'stored_value'],
  ['gift_card', 'gift_card'],
  ['right_card', 'benefit_card'],
  ['sign_repay', 'signing_repayment_documents'],
  ['down_payment', 'down_payment_income'],
  ['dining_deposit', 'table_deposits'],
];
