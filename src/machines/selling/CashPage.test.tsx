import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { success } from '@/core/server/http';
import type { Checkout } from '@/core/types/sale';
import { Root } from '@/kit/Root';
import { amountDue } from './bill';
import { CashPage } from './CashPage';
import { CASH } from './methods';
import { mockTillHost } from './mockTillHost';
import { openTill } from './till';

const bill: Checkout = { id: '1', total_sale_money: 10, order_payable_money: 10 };
const answer = async <T,>(data: T) => success({ data });

test('the second press of a hurried finger takes no money, but a cashier who has chosen a note need not wait', async () => {
  jest.useFakeTimers(); // no second passes
  const events: string[] = [];
  const service = {
    amountDue,
    draftFile: () => 'BILL',
    setMethod: () => answer(bill),
    pay: () => answer<unknown>(true),
    readStatus: () => answer({ isPaid: false }),
  };
  const till = openTill(service, { bill, method: CASH });
  render(
    <Root>
      <CashPage till={till} host={mockTillHost(events)} owed={amountDue} onBack={() => undefined} />
    </Root>,
  );
  const press = (name: string, role = 'button') => act(async () => fireEvent.press(screen.getByRole(role, { name })));
  await press('确认收款');
  expect(events).toEqual([]);
  fireEvent(screen.getByRole('radio', { name: '￥50' }), 'touchStart');
  await press('￥50', 'radio');
  await press('确认收款');
  expect(events).toEqual(['paid']);
});
