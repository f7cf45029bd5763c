import { useMemo } from 'react';
import { needingElse } from '@/components/needing';
import { ReportPage } from '@/machines/reports';
import type { ArrivalRow } from './api';
import { allArrivals, arrivalAnalysis, asCame } from './arrivals';

export const ArrivalAnalysis = () => <ReportPage report={arrivalAnalysis} />;
const All = ({ arrivalRateAnalysisList: all }: { arrivalRateAnalysisList: readonly ArrivalRow[] }) => {
  const report = useMemo(() => allArrivals(all), [all]);
  return <ReportPage report={report} first={{ sort: asCame }} known={all} />;
};
export const AllArrivals = needingElse('veskoArrivalRateAnalysis')(['arrivalRateAnalysisList'], All);
