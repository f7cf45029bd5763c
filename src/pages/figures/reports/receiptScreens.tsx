import { useState } from 'react';
import { requireParams } from '@/components/requireParams';
import { ReportPage } from '@/machines/reports';
import { methodReceipts, receiptStatistics } from './receipts';

export const Reconciliation = () => <ReportPage report={receiptStatistics} />;

interface MethodProps {
  row: Parameters<typeof methodReceipts>[0];
  of?: string;
}
function MethodDetail({ row, of }: MethodProps) {
  const [report] = useState(() => methodReceipts(row, of));
  return <ReportPage report={report} />;
}
export const PayDetail = requireParams('reconciliation')(['row'], MethodDetail);
