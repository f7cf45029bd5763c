import { figurePage, homeReport, ReportPage } from '@/machines/reports';
import { businessAnalysis } from './business';
import { channelStatistics } from './channels';
import { businessOverview, overviewFigures } from './overview';
import { type AnalysisParams, filterFromParams, productAnalysis } from './productAnalysis';
import { productCosts } from './productCosts';

export const BusinessOverview = homeReport(businessOverview);
export const OverviewFigures = figurePage(overviewFigures);
export const BusinessAnalysis = homeReport(businessAnalysis);
export const ChannelStatistics = () => <ReportPage report={channelStatistics} />;

export const Analysis = (params: AnalysisParams) => (
  <ReportPage report={productAnalysis} initialFilter={filterFromParams(params)} />
);
export const ProductCostGross = homeReport(productCosts, { sort: { field: 'total_sales_money', isDescending: true } });
