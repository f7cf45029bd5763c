import { formPage } from '@/components/forms/FormPage';
import { withTableConfig } from '@/components/selling/withConfig';
import * as calendar from './Reserve';
import { reservationForm } from './reservation';

export const Reserve = withTableConfig(calendar.Reserve);
export { ReserveDetail } from './ReserveDetail';
export const EditReserve = formPage(reservationForm);
export { SearchReserve } from './SearchReserve';
export { ReserveTable } from './ReserveTable';
