import { useState } from 'react';
import { useAppNavigation } from '@/core/navigation';
import type { Checkout } from '@/core/types/sale';
import { amountDue } from '@/machines/selling/bill';
import { CashPage } from '@/machines/selling/CashPage';
import { tillOf, useSaleHost } from './sale';

export function Cash({ checkoutInfo }: { checkoutInfo: Checkout }) {
  const { goBack } = useAppNavigation();
  const host = useSaleHost();
  const [till] = useState(() => tillOf(checkoutInfo));
  return <CashPage till={till} host={host} owed={amountDue} onBack={goBack} />;
}
