import { ReportPage } from '@/machines/reports';
import { dealerDeliveries } from './dealers';
import { deliveryAnalysis, deliveryDetails, type DetailsParams } from './deliveries';

export const DeliveryAnalysis = () => <ReportPage report={deliveryAnalysis} />;
export const DeliveryAnalysisDetail = ({
  outQuery,
  outSelectBranch,
  outSelectedTab,
  outRequestData,
}: DetailsParams) => (
  <ReportPage
    report={deliveryDetails}
    initialFilter={{
      from: outQuery.date_from,
      to: outQuery.date_to,
      places: [outSelectBranch],
      choices: { of: outSelectedTab },
    }}
    knownAnswer={outRequestData}
  />
);
export const DealerDistributionAnalysis = () => <ReportPage report={dealerDeliveries} />;
