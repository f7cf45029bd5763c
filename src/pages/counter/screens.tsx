import { withSaleConfig } from '@/components/selling/withConfig';
import { soon } from '@/components/soon';
import * as bill from './Bill';
import * as cash from './Cash';
import * as customer from './CustomerDetail';
import * as deposit from './Deposit';
import * as goods from './Goods';
import * as review from './Review';
import * as cards from './SwitchCustomerCard';

export const Goods = withSaleConfig(goods.Goods);
export const Review = withSaleConfig(review.Review);
export const Bill = withSaleConfig(bill.Bill);
export const Cash = withSaleConfig(cash.Cash);

export const CustomerDetail = withSaleConfig(customer.CustomerDetail);
export const SwitchCustomerCard = withSaleConfig(cards.SwitchCustomerCard);
export const Deposit = withSaleConfig(deposit.Deposit);
export const QuickCheckout = soon();
