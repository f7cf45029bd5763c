import { figurePage, homeReport, ReportPage } from '@/machines/reports';
import { customerAnalysis } from './customers';
import { platformFigures, platformOrders } from './platforms';

export const CustomAnalysis = homeReport(customerAnalysis);
export const OmsOrderAnalysis = () => <ReportPage report={platformOrders} />;
export const OmsOrderFigures = figurePage(platformFigures);
