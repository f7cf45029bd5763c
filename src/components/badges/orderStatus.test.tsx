import { render, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { StyleSheet } from 'react-native';
import { FinancialStatusBadge, FulfillmentStatusBadge, ReturnStatusBadge } from './orderStatus';

const shipped = { fullfillmentStatus: 'SHIPPED' };
const cases: { badge: ReactElement; text?: string; color?: string }[] = [
  {
    badge: <FulfillmentStatusBadge {...shipped} fullfillmentType="SELF_PICK" />,
    text: '已发货',
    color: '#666666',
  },
  {
    badge: <FulfillmentStatusBadge {...shipped} fullfillmentType="EXPRESS" />,
    text: '已发货',
    color: '#FFA934',
  },
  { badge: <FulfillmentStatusBadge {...shipped} fullfillmentType="" /> },
  {
    badge: <FinancialStatusBadge financialStatus="PARTIAL_REFUND" />,
    text: '部分退款',
    color: '#E2728C',
  },
  { badge: <FinancialStatusBadge financialStatus="toString" /> },
  { badge: <ReturnStatusBadge returnStatus="NOT_RETURNED" /> },
];
test.each(cases)('$badge.props: $text', ({ badge, text, color }) => {
  render(badge);
  if (text) expect(StyleSheet.flatten(screen.getByText(text).props.style)).toMatchObject({ color });
  else expect(screen.toJSON()).toBeNull();
});
