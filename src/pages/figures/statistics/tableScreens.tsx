import { useState } from 'react';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import { homeReport, ReportPage } from '@/machines/reports';
import { tableBusiness } from './diningTables';
import { liveStore, ownStore } from './liveStore';
import { liveTables } from './liveTables';
import { mealPeriodBusiness } from './mealPeriods';
import { type NamedPick, Periods, TableZones } from './tablePickers';
import type { Interval } from './tablesApi';

export const TableBusinessStatistics = homeReport(tableBusiness);
export const SessionBusinessStatistics = () => <ReportPage report={mealPeriodBusiness} />;

interface ChoiceProps {
  onConfirm: (chosen: NamedPick[]) => void;
}
interface ZonesProps extends ChoiceProps {
  initialTypes?: readonly NamedPick[];
  initQueryParam?: { location_id_list?: string };
}
export const SelectMultipleTableZones = ({ initialTypes, initQueryParam, onConfirm }: ZonesProps) => (
  <TableZones selected={initialTypes} location_id_list={initQueryParam?.location_id_list} onComplete={onConfirm} />
);
export const SelectMultiplePeriods = ({
  type,
  selected,
  onConfirm,
}: ChoiceProps & { type: Interval; selected?: readonly NamedPick[] }) => (
  <Periods
    type={type}
    title={t(type === 'MEAL_SEGMENT' ? 'choose_meals' : 'choose_hours')}
    selected={selected}
    onComplete={onConfirm}
  />
);

export const RealTimeTableStatistics = homeReport(liveTables);
interface DetailProps {
  location_id?: string;
  location_name?: string;
  date_min?: string;
  date_max?: string;
}
export function RealTimeTableStatisticsDetail({ location_id, location_name = '', date_min, date_max }: DetailProps) {
  const [{ report, first }] = useState(() => {
    const workplace = ownStore(store.getState().user);
    const days = date_min && date_max ? { from: date_min, to: date_max } : {};
    const places = location_id ? [{ id: location_id, name: location_name }] : [];
    return { report: liveStore(workplace), first: workplace ? undefined : { ...days, places } };
  });
  return <ReportPage report={report} initialFilter={first} />;
}
