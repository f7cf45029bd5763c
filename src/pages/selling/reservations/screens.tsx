import { requireParams } from '@/components/requireParams';
import { formPage } from '@/machines/forms/FormPage';
import { withTableConfig } from '@/machines/selling/withConfig';
import * as detail from './ReservationDetail';
import { reservationForm } from './reservationForm';
import * as calendar from './ReservationList';
import * as picker from './TablePicker';

const needing = requireParams('reserve');

export const Reserve = withTableConfig(calendar.Reserve, 'table_reserve');
export const ReserveDetail = needing(['id'], withTableConfig(detail.ReserveDetail, 'reservation_detail'));
export const EditReserve = formPage(reservationForm);
export { SearchReserve } from './ReservationSearch';
export const ReserveTable = needing(['reserve_at', 'onChoose'], picker.ReserveTable);
export { reserveDishes } from './reserveDishes';
