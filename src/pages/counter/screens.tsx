import { soon } from '@/components/soon';
import type { CustomerCardInfo, CustomerInfo } from '@/core/records/customer';
export { Bill } from './Bill';
export { Cash } from './Cash';
export { Goods } from './Goods';
export { Review } from './Review';

export const CustomerDetail = soon<{
  onCustomerCancel?: () => void;
  onCustomerSwitch?: (customer: CustomerInfo) => void;
}>();
export const SwitchCustomerCard = soon<{
  customerCardList: readonly CustomerCardInfo[];
  onSwitchCard: (card: CustomerCardInfo) => void;
}>();
export const Deposit = soon();
export const QuickCheckout = soon();
