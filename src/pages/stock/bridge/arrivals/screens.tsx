import { useMemo } from 'react';
import { requireParams } from '@/components/requireParams';
import { ReportPage } from '@/machines/reports';
import type { ArrivalRow } from './api';
import { allArrivals, arrivalAnalysis, serverOrder } from './arrivals';

export const ArrivalAnalysis = () => <ReportPage report={arrivalAnalysis} />;
const All = ({ arrivalRateAnalysisList: arrivals }: { arrivalRateAnalysisList: readonly ArrivalRow[] }) => {
  const report = useMemo(() => allArrivals(arrivals), [arrivals]);
  return <ReportPage report={report} initialFilter={{ sort: serverOrder }} knownAnswer={arrivals} />;
};
export const AllArrivals = requireParams('veskoArrivalRateAnalysis')(['arrivalRateAnalysisList'], All);
