import { usePress } from '@/components/calls';
import { bar, CustomerBar } from '@/components/customers/CustomerBar';
import { findCustomer } from '@/components/customers/findCustomer';
import type { CustomerInfo } from '@/core/records/customer';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Press } from '@/kit/base/Press';
import { primary_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import type { TableOrder } from './api';
import { changeOrder, isOpen, tellOutdated } from './changeOrder';
import { memberComes, memberLeaves } from './member';
import { useBill, useBillNews } from './useBill';

/** Whose order the dishes go to, or the way to say it. */
export function OrderMember({ order: first }: { order: TableOrder }) {
  const { order, member, setMember, refresh, take } = useBill(first);
  useBillNews(order.id, refresh);
  const [press] = usePress<true>();
  const change = (customer?: CustomerInfo) =>
    press(true, async () => {
      const outcome = await changeOrder({
        order,
        ...(customer ? memberComes(customer) : memberLeaves),
        done(now) {
          take(now);
          setMember(customer);
        },
        outdated(now) {
          tellOutdated(now);
          void refresh();
        },
      });
      if (outcome === 'open') void refresh(); // nobody knows what became of it
    });
  const choose = async () => {
    const customer = await findCustomer();
    if (customer) await change(customer);
  };
  if (member)
    return (
      <CustomerBar
        customer={member}
        onCustomerCancel={() => void change()}
        onCustomerSwitch={(customer) => void change(customer)}
      />
    );
  return (
    <Press
      single
      disabled={!isOpen(order)}
      onPress={() => void choose()}
      style={[bar.strip, { minHeight: scaleSize(44) }]}
    >
      <Glyph name="person" size={18} color={primary_color} />
      <Text size="xs" color="primary" fontWeight="500">
        {t('select_customer')}
      </Text>
    </Press>
  );
}
