import { pickSeveral } from '@/machines/pickers/choicePage';
import { type CustomerLevel, getCustomerLevelList } from '@/machines/pickers/membersApi';
import { figurePage, ReportPage } from '@/machines/reports';
import { customerOrderFigures, customerOrders } from './customerOrders';

const initialFilter = { sort: { field: 'real_sales_money', isDescending: true } };
export const CustomerOrderAnalysis = () => <ReportPage report={customerOrders} initialFilter={initialFilter} />;
export const CustomerOrderFigures = figurePage(customerOrderFigures);

type Level = Pick<CustomerLevel, 'id' | 'level_num' | 'level_name'>;
const LevelPicker = pickSeveral<CustomerLevel, Level>({
  title: 'customer_level_select',
  searchPlaceholder: 'search_customer_levels',
  searchedBy: 'client',
  load: () => getCustomerLevelList(),
  text: ({ level_name }) => level_name,
  toChoice: ({ id, level_num, level_name }) => ({ id, level_num, level_name }),
  id: ({ id }) => id,
});
interface LevelProps {
  initialTypes?: readonly Level[];
  onConfirm: (chosen: Level[]) => void;
}
export const SelectCustomLevel = ({ initialTypes, onConfirm }: LevelProps) => (
  <LevelPicker selected={initialTypes} onComplete={onConfirm} />
);
