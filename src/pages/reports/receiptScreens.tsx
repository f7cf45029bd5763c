import { useState } from 'react';
import { ReportPage } from '@/components/reports';
import { methodReceipts, receiptStatistics } from './receipts';

export const Reconciliation = () => <ReportPage report={receiptStatistics} />;

export function PayDetail({ row }: { row: Parameters<typeof methodReceipts>[0] }) {
  const [report] = useState(() => methodReceipts(row));
  return <ReportPage report={report} />;
}
