import type { Staff } from '@/machines/pickers/api';
import { pickTillStaff, type StaffOf } from '@/machines/pickers/tillStaff';

export interface Person {
  id: string;
  title: string;
}
interface Props extends StaffOf {
  selectedList?: readonly Person[];
  isReadOnly?: boolean;
  onComplete: (chosen: Person[]) => void;
}
const person = ({ id, full_name: title }: Staff): Person => ({ id, title });
const Cashiers = pickTillStaff('select_cashier', 'search_cashiers', person);
const Sellers = pickTillStaff('select_sellers', 'search_sellers', person);

export const SelectMultipleCashier = ({ selectedList, isReadOnly, ...rest }: Props) => (
  <Cashiers {...rest} selected={selectedList} readOnly={isReadOnly} />
);
export const SelectMultipleSaler = ({ selectedList, isReadOnly, ...rest }: Props) => (
  <Sellers {...rest} selected={selectedList} readOnly={isReadOnly} />
);
