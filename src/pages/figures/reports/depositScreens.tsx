import { figurePage, homeReport } from '@/machines/reports';
import { businessFigures } from './businessFigures';
import { CardTypes, type ChosenCardType } from './cardTypes';
import { depositFigures, depositReport } from './deposits';

export const DepositReportAnalysis = homeReport(depositReport);
export const DepositFigures = figurePage(depositFigures);
export const BusinessFigures = figurePage(businessFigures);

interface CardTypesProps {
  initialTypes?: readonly ChosenCardType[];
  onConfirm: (chosen: ChosenCardType[]) => void;
}
export const SelectMultipleCustomerCards = ({ initialTypes, onConfirm }: CardTypesProps) => (
  <CardTypes selected={initialTypes} onComplete={onConfirm} />
);
