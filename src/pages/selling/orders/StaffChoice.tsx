import type { StaffRecord } from '@/machines/pickers/api';
import { pickTillStaff, type StaffOf } from '@/machines/pickers/tillStaff';

export interface StaffOption {
  id: string;
  title: string;
}
interface Props extends StaffOf {
  selectedList?: readonly StaffOption[];
  isReadOnly?: boolean;
  onComplete: (chosen: StaffOption[]) => void;
}
const person = ({ id, full_name: title }: StaffRecord): StaffOption => ({ id, title });
const Cashiers = pickTillStaff('select_cashier', 'search_cashiers', person);
const Sellers = pickTillStaff('select_sellers', 'search_sellers', person);

export const SelectMultipleCashier = ({ selectedList, isReadOnly, ...rest }: Props) => (
  <Cashiers {...rest} selected={selectedList} readOnly={isReadOnly} />
);
export const SelectMultipleSaler = ({ selectedList, isReadOnly, ...rest }: Props) => (
  <Sellers {...rest} selected={selectedList} readOnly={isReadOnly} />
);
