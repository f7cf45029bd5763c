// Names that the services give in Chinese, whatever language the staff has chosen: they are shown by `serverName`, and
// sent and compared as they came.
import { getLanguage } from './index';

const english: Readonly<Record<string, string>> = {
  // Ways to pay. A store's own have the names that it gave them.
  在线支付: 'Online payment',
  扫码支付: 'Scan to pay',
  现金支付: 'Cash',
  现金: 'Cash',
  余额支付: 'Member card',
  微信支付: 'WeChat Pay',
  支付宝支付: 'Alipay',
  支付宝: 'Alipay',
  云闪付: 'UnionPay',
  银行卡: 'Bank card',
  会员余额: 'Member card',
  抵用券: 'Vouchers',
  美团券: 'Meituan voucher',
  美团团购券: 'Meituan group voucher',
  抖音团购券: 'Douyin group voucher',
  '微信支付 - 付款码': 'WeChat Pay, payment code',
  '支付宝 - 付款码': 'Alipay, payment code',
  '云闪付 - 付款码': 'UnionPay, payment code',
  礼品卡支付: 'Gift card',
  礼品卡次卡支付: 'Times card',
  挂账: 'On account',
  订金: 'Deposit',
  积分抵扣: 'Points',
  // Where sales came from.
  美团外卖: 'Meituan Delivery',
  饿了么: 'Ele.me',
  小程序商城: 'Mini program shop',
  // What a payment or a change of a balance was for.
  商品消费: 'Purchase',
  会员储值: 'Member top-up',
  商家调整: 'Adjusted by staff',
  客户充值: 'Customer top-up',
  会员消费: 'Purchase',
  会员消费退款: 'Purchase refund',
  // What money was taken for.
  营业收入: 'Revenue',
  储值: 'Stored value',
  礼品卡: 'Gift cards',
  权益卡: 'Benefit cards',
  优惠券包: 'Coupon packs',
  挂账还款: 'Credit repayments',
  订金收退: 'Deposits',
  押金: 'Table deposits',
  // What took something off a price.
  会员价: 'Member price',
  改价: 'Changed price',
  赠送: 'Free',
  限时折扣: 'Limited-time discount',
  四舍五入: 'Rounding',
  抹零: 'Rounded off',
  优惠券: 'Coupon',
  代金券: 'Voucher',
};
export const serverName = (name = ''): string => (getLanguage() === 'en' ? (english[name] ?? name) : name);
