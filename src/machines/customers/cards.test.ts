import type { CustomerCardInfo, CustomerCardTmpl } from '@/core/types/customer';
import { getSelectedCustomerCard, mayUseCard, transferCustomerCardToCustomer, withCard } from './cards';

const card = (id: string, overrides: Partial<CustomerCardInfo> = {}): CustomerCardInfo => ({
  id,
  customer_id: 'c',
  ...overrides,
});
const flags = (cards: readonly CustomerCardInfo[] = []) => cards.map(({ id, selected }) => id + (selected ? '*' : ''));

test('the card that was shown is the chosen one, until another takes its place', () => {
  const owner = { id: 'c', name: '张三', customer_card_list: [card('a', { selected: true }), card('b')] };
  const customer = transferCustomerCardToCustomer({ customerCardInfo: card('b', { customer: owner }) });
  expect([customer.name, flags(customer.customer_card_list)]).toEqual(['张三', ['a', 'b*']]);
  expect(flags(withCard(customer, card('a')).customer_card_list)).toEqual(['a*', 'b']);
  const anonymous = card('x', { customer_id: '', customer: owner });
  expect(transferCustomerCardToCustomer({ customerCardInfo: anonymous })).toEqual({
    customer_card_list: [{ ...anonymous, selected: true }],
  });
});
test('an unmarked card counts when it is the only one', () => {
  const chosen = (...customer_card_list: CustomerCardInfo[]) =>
    getSelectedCustomerCard({ customer: { customer_card_list } })?.id;
  expect([chosen(card('a')), chosen(card('a'), card('b'))]).toEqual(['a', undefined]);
});

const onlyListed = 'APPOINT_LOCATION_COLLECTION';
const allButListed = 'EXCLUDE_LOCATION_COLLECTION';
const stores = (...ids: string[]) => ids.map((location_id) => ({ location_id }));
test.each<[string, Partial<CustomerCardTmpl> | undefined, boolean]>([
  ['everywhere', {}, true],
  [
    'in the listed stores',
    { consume_location_suitable_to: onlyListed, customer_card_tmpl_consume_location_list: stores('s') },
    true,
  ],
  ['nowhere: no store is listed', { consume_location_suitable_to: onlyListed }, false],
  [
    'in all but the listed ones',
    { consume_location_suitable_to: allButListed, customer_card_tmpl_consume_location_list: stores('s') },
    false,
  ],
  ['in all: none is excluded', { consume_location_suitable_to: allButListed }, true],
  ['only where it was issued', { issue_location_use_is: true }, false],
  ['its kind is not known', undefined, false],
])('a card may be used: %s', (_, kind, isAllowed) => {
  const clubCardsTmpl = kind ? [{ id: 'k', title: '', ...kind }] : [];
  const use = { card: card('a', { card_tmpl_id: 'k', issue_location_id: 'other' }), location_id: 's' };
  expect(mayUseCard({ ...use, clubCardsTmpl })).toBe(isAllowed);
});
