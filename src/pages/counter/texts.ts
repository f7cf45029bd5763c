export const counterTexts = {
  after_discount: ['折后价', 'Final price'],
  cancel_customer: ['取消客户', 'Remove customer'],
  choosed: ['已选', 'Selected'],
  customer_detail: ['客户详情', 'Customer details'],
  customer_member_card_register: ['注册时间', 'Registered'],
  customer_tag: ['客户标签', 'Customer tags'],
  minus_discount: ['减免', 'Amount off'],
  no_belong_location: ['无归属门店', 'No store'],
  number_plate: ['餐牌号', 'Table marker no.'],
  piece_of_product: ['件商品', 'products'],
  please_input_number_plate: ['请输入餐牌号', 'Enter the marker number'],
  rate_discount: ['折扣', 'Percent off'],
  receivable: ['应收', 'Due'],
  select_order_discount: ['选择整单优惠', 'Order discount'],
  take_amount: ['买单收款', 'Take an amount'],
} as const;
export type CounterTexts = typeof counterTexts;
