import { requireParams } from '@/components/requireParams';
import { formPage } from '@/machines/forms/FormPage';
import { withTableConfig } from '@/machines/selling/withConfig';
import { reservationForm } from './reservation';
import * as calendar from './Reserve';
import * as detail from './ReserveDetail';
import * as picker from './ReserveTable';

const needing = requireParams('reserve');

export const Reserve = withTableConfig(calendar.Reserve, 'table_reserve');
export const ReserveDetail = needing(['id'], withTableConfig(detail.ReserveDetail, 'reservation_detail'));
export const EditReserve = formPage(reservationForm);
export { SearchReserve } from './SearchReserve';
export const ReserveTable = needing(['reserve_at', 'onChoose'], picker.ReserveTable);
export { reserveDishes } from './reserveDishes';
