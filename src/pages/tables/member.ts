// Whose order it is: the member comes and goes as a change of the whole order.
import { getSelectedCustomerCard } from '@/components/customers/cards';
import type { CustomerInfo } from '@/core/records/customer';
import type { OrderChange } from './changeOrder';
import { getTableOrderCustomerUpdate } from './recompute';

type MemberChange = Pick<OrderChange, 'name' | 'build' | 'loading' | 'crash'>;
export const memberComes = (customer: CustomerInfo): MemberChange => {
  const owner = { customer_id: customer.id, customer_card_id: getSelectedCustomerCard({ customer })?.id };
  return {
    name: `member ${owner.customer_id} ${owner.customer_card_id}`,
    build: (now) => getTableOrderCustomerUpdate({ currentTableOrder: now, customer: owner }),
    loading: 'member_comes',
    crash: '登入客户异常',
  };
};
export const memberLeaves: MemberChange = {
  name: 'no member',
  build: (now) => getTableOrderCustomerUpdate({ currentTableOrder: now, customer: null }),
  loading: 'member_leaves',
  crash: '取消客户异常',
};
