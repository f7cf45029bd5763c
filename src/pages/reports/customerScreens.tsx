import { figurePage, ReportPage } from '@/components/reports';
import { customerAnalysis } from './customers';
import { platformFigures, platformOrders } from './platforms';

export const CustomAnalysis = () => <ReportPage report={customerAnalysis} />;
export const OmsOrderAnalysis = () => <ReportPage report={platformOrders} />;
export const OmsOrderFigures = figurePage(platformFigures);
