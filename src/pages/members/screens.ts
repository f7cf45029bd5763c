import { soon } from '@/components/soon';
import type { CustomerInfo } from '@/core/records/customer';
import type { Card } from './cards';

export const MemberManage = soon();
/** `callback` reads the customer again after a change, and hands the newest record to this page. */
export const MemberManageDetail = soon<{ customerInfo: CustomerInfo; callback?: () => void }>();
export const UpdateBalance = soon<{
  id: string;
  name: string;
  availBalance: string;
  cb?: () => void;
  customerInfo?: CustomerInfo;
  cardInfo?: Card;
  forbidCardChange?: boolean;
  isBackToCardList?: boolean;
}>();
export const UpdateVipLevel = soon<{
  customerId: string;
  customerName: string;
  customerInfo: CustomerInfo;
  cb?: () => void;
}>();
export const SelectVipLevel = soon();
export const CustomerCardList = soon<{
  customerId: string;
  mode?: 'SELECT' | 'MUTIPLE_SELECT';
  selectedCards?: readonly { card_id: string; card_no: string }[];
  onBack?: (cards: Card[]) => void;
}>();
export const CsutomerCardDetail = soon<{ cardInfo: Card; onBack?: (changed: boolean) => void }>();
