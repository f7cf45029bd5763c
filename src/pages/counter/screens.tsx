import { needingElse } from '@/components/needing';
import { withSaleConfig } from '@/components/selling/withConfig';
import { soon } from '@/components/soon';
import type { CustomerCardInfo, CustomerInfo } from '@/core/records/customer';
import * as bill from './Bill';
import * as cash from './Cash';
import * as goods from './Goods';
import * as quick from './QuickCheckout';
import * as review from './Review';

const needing = needingElse('orderForCustomer');
export const Goods = withSaleConfig(goods.Goods);
export const Review = withSaleConfig(review.Review);
export const Bill = needing(['checkoutInfo'], withSaleConfig(bill.Bill));
export const Cash = needing(['checkoutInfo'], withSaleConfig(cash.Cash));

export const CustomerDetail = soon<{
  onCustomerCancel?: () => void;
  onCustomerSwitch?: (customer: CustomerInfo) => void;
}>();
export const SwitchCustomerCard = soon<{
  customerCardList: readonly CustomerCardInfo[];
  onSwitchCard: (card: CustomerCardInfo) => void;
}>();
export const Deposit = soon();
export const QuickCheckout = withSaleConfig(quick.QuickCheckout);
