// A customer's member cards and what is on them.
import type { TextKey } from '@/core/texts';
import type { Assets } from '@/core/types/customer';

export interface MemberCard extends Assets {
  id: string;
  card_no: string;
  customer_id: string;
  customer_name?: string;
  card_tmpl_title?: string;
  customer_card_tmpl?: { title?: string };
  card_medium?: string;
  state?: string;
  issue_at?: string;
  issue_location_name?: string;
  pos_consume_pwd?: unknown; // set: the till asks for a password
}

// A code without an entry shows nothing.
export const CARD_MEDIUMS: Readonly<Record<string, TextKey>> = {
  ANONYMOUS: 'card_anonymous',
  ELECTRONIC: 'card_electronic',
  IC: 'card_ic',
  MAGNETIC: 'card_magnetic',
};
export const CARD_STATES: Readonly<Record<string, TextKey>> = {
  INITIALIZE: 'card_new',
  ENABLED: 'card_enabled',
  LOSS: 'card_lost',
  RECYCLE: 'card_recycled',
};
