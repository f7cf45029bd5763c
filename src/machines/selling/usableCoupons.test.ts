import { renderHook, waitFor } from '@testing-library/react-native';
import { fakeServer } from '@/core/server/fakeServer';
import { useTickets } from './usableCoupons';

test('a customer without coupons has none, also when the service leaves their list out', async () => {
  fakeServer({ 'checkouts/7/ticket.json': {} });
  const bill = { id: '7', customer_id: 'c', total_sale_money: 1, order_payable_money: 1 };
  const { result } = renderHook(() => useTickets(bill));
  await waitFor(() => expect(result.current.all).toEqual([]));
});
