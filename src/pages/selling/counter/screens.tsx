import { requireParams } from '@/components/requireParams';
import { withSaleConfig } from '@/machines/selling/withConfig';
import * as bill from './Bill';
import * as cash from './Cash';
import * as customer from './CustomerDetail';
import * as deposit from './Deposit';
import * as goods from './Goods';
import * as quick from './QuickCheckout';
import * as review from './Review';
import * as cards from './SwitchCustomerCard';

const needing = requireParams('orderForCustomer');
export const Goods = withSaleConfig(goods.Goods);
export const Review = withSaleConfig(review.Review);
export const Bill = needing(['checkoutInfo'], withSaleConfig(bill.Bill));
export const Cash = needing(['checkoutInfo'], withSaleConfig(cash.Cash));

export const CustomerDetail = withSaleConfig(customer.CustomerDetail);
export const SwitchCustomerCard = needing(['customerCardList'], withSaleConfig(cards.SwitchCustomerCard));
export const Deposit = withSaleConfig(deposit.Deposit);
export const QuickCheckout = withSaleConfig(quick.QuickCheckout);
