import { useState } from 'react';
import { requireParams } from '@/components/requireParams';
import type { Choice } from '@/components/types';
import { type ChainLocation, getChainLocation } from '@/core/api/locations';
import { locationAndZoneId } from '@/core/rights/scope';
import type { StaffRecord } from '@/machines/pickers/api';
import { pickOne } from '@/machines/pickers/choicePage';
import { pickTillStaff } from '@/machines/pickers/tillStaff';
import { ReportPage } from '@/machines/reports';
import { cashierDetails, cashierStatistics } from './cashiers';
import { handoverDetails } from './handoverDetails';
import { handoverStatistics } from './handovers';
import { sensitiveOperationDetails, sensitiveOperationStatistics } from './sensitive';
import { transferTrack } from './transferTrack';

export { TransferTrackDetail } from './TransferTrackDetail';

export const CashierStatistics = () => <ReportPage report={cashierStatistics} />;

/** The days of the page that opens this one; an address that somebody types may bring none. */
const daysOf = (first?: string, last?: string) =>
  first && last ? { from: first.slice(0, 10), to: last.slice(0, 10) } : undefined;
type Details = Parameters<typeof cashierDetails>;
function Cashier({ name = '', params }: { name?: Details[0]; params: Details[1] }) {
  const [report] = useState(() => cashierDetails(name, params));
  return <ReportPage report={report} initialFilter={daysOf(params.created_at_min, params.created_at_max)} />;
}
export const CashierDetails = requireParams('cashierStatistics')(['params'], Cashier);

const staffChoice = ({ id, full_name }: StaffRecord): StaffRecord => ({ id, full_name });
const CashierPicker = pickTillStaff('select_cashier', 'search_cashiers', staffChoice);
interface CashierProps {
  initialTypes?: readonly StaffRecord[];
  onConfirm: (chosen: StaffRecord[]) => void;
}
export const SelectMultipleCashier = ({ initialTypes, onConfirm }: CashierProps) => (
  <CashierPicker selected={initialTypes} onComplete={onConfirm} />
);

export const TransferTrack = () => <ReportPage report={transferTrack} />;
interface SenderQuery {
  chain_professional_is?: boolean;
  distribution_center_is?: boolean;
}
const SenderPicker = pickOne<ChainLocation, ChainLocation, SenderQuery>({
  title: 'distribution_center',
  searchPlaceholder: 'please_input_location_name_or_code',
  emptySearchText: 'location_list_empty',
  searchedBy: 'client',
  load: ({ chain_professional_is, distribution_center_is, offset, limit }) =>
    getChainLocation({
      limit,
      offset,
      ...locationAndZoneId(),
      chain_professional_is,
      distribution_center_is,
      active: true,
    }),
  text: ({ code = '', name }) => `${code}|${name}`,
  toChoice: (location) => location,
  id: ({ id }) => id,
});
export const TransferTrackSender = ({
  selected,
  onBack,
  ...query
}: SenderQuery & { selected?: Choice; onBack: (location: ChainLocation) => void }) => (
  <SenderPicker {...query} markedId={selected?.id} onComplete={onBack} />
);
export const HandoverStatistics = () => <ReportPage report={handoverStatistics} />;
function Shift({ sale_shift_no }: { sale_shift_no: string }) {
  const [report] = useState(() => handoverDetails(sale_shift_no));
  return <ReportPage report={report} />;
}
export const HandoverDetails = requireParams('handoverStatistics')(['sale_shift_no'], Shift);
const OpenerPicker = pickTillStaff('select_handstart_person', 'search_start_persons', staffChoice);
const CloserPicker = pickTillStaff('select_handover_person', 'search_handover_persons', staffChoice);
export function SelectMultipleHandover({ type, initialTypes, onConfirm }: CashierProps & { type: string }) {
  const StaffPicker = type === 'startPersons' ? OpenerPicker : CloserPicker;
  return <StaffPicker selected={initialTypes} onComplete={onConfirm} />;
}

export const SensitiveOperationStatistics = () => <ReportPage report={sensitiveOperationStatistics} />;
type Operations = Parameters<typeof sensitiveOperationDetails>;
export function SensitiveOperationDetails({
  operate_cmd,
  query,
}: {
  operate_cmd: Operations[0];
  query: Operations[1];
}) {
  const [report] = useState(() => sensitiveOperationDetails(operate_cmd, query));
  return <ReportPage report={report} initialFilter={daysOf(query?.operated_at_min, query?.operated_at_max)} />;
}
