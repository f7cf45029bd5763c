import { useState } from 'react';
import { ReportPage } from '@/components/reports';
import { methodReceipts, receiptStatistics } from './receipts';

export const Reconciliation = () => <ReportPage report={receiptStatistics} />;

export function PayDetail({ row, of }: { row: Parameters<typeof methodReceipts>[0]; of?: string }) {
  const [report] = useState(() => methodReceipts(row, of));
  return <ReportPage report={report} />;
}
