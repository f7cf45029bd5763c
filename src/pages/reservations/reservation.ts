// A reservation that is taken down or changed.
import type { FormKind } from '@/components/forms/kind';
import { Toast } from '@/core/overlay';
import { addDays, formatDate } from '@/core/dates/values';
import { choose } from '@/core/navigation';
import { num } from '@/core/numbers';
import { rowsIn, success, withData } from '@/core/server/http';
import { store } from '@/core/store';
import { updateReserve } from '@/core/store/reserve';
import { t } from '@/core/texts';
import * as api from './api';

/** Guests leave 4 to 12 digits. */
export const isPhone = (text: string): boolean => /^\d{4,12}$/.test(text);
interface Written {
  id: string;
  reserver: string;
  reserve_phone: string;
  reserve_at: string;
  reserve_count: string;
  table_id: string;
  table_name: string;
  memo: string;
}
/** In the evening of the day; of a day that is over: of today. */
const evening = (day = ''): string => {
  const today = formatDate(new Date());
  const late = new Date().getHours() >= 18 && day <= today;
  return `${late ? formatDate(addDays(new Date(), 1)) : day > today ? day : today} 18:00:00`;
};
const bodyOf = (written: Written, location_id: string): api.ReservationBody => ({
  location_id,
  reserver: written.reserver,
  reserve_phone: written.reserve_phone,
  reserve_at: written.reserve_at,
  reserve_count: num(written.reserve_count).toNumber() || undefined,
  table_id: written.table_id,
  table_name: written.table_name,
  memo: written.memo,
});
const isSame = (one: api.Reservation, { reserve_phone, reserve_at, reserver, table_name, reserve_count }: Written) =>
  one.reserve_phone === reserve_phone &&
  one.reserve_at === reserve_at &&
  one.reserver === reserver &&
  (one.table_name ?? '') === table_name &&
  num(one.reserve_count).eq(num(reserve_count));

export const reservationForm: FormKind<Written, { id?: string; day?: string }> = {
  title: ({ id }) => t(id ? 'edit_reservation' : 'new_reservation'),
  async read({ id, day }) {
    if (!id)
      return success({
        data: {
          id: '',
          reserver: '',
          reserve_phone: '',
          reserve_at: evening(day),
          reserve_count: '',
          table_id: '',
          table_name: '',
          memo: '',
        },
      });
    const found = withData(await api.queryLocationTableReserveById({ treserve_id: id }));
    if (!found.isSuccess()) return found as never;
    const { data } = found.success();
    return success({
      data: {
        id,
        reserver: data.reserver ?? '',
        reserve_phone: data.reserve_phone ?? '',
        reserve_at: data.reserve_at,
        reserve_count: num(data.reserve_count).gt(0) ? String(data.reserve_count) : '',
        table_id: data.table_id ?? '',
        table_name: data.table_name ?? '',
        memo: data.memo ?? '',
      },
    });
  },
  sees: 'tableReserveEnable',
  cards: [
    {
      rows: [
        { label: 'reserver', kind: 'text', at: 'reserver', required: true, max: 20 },
        {
          label: 'reserve_phone',
          kind: 'text',
          at: 'reserve_phone',
          keys: 'number',
          required: true,
          max: 12,
          check: ({ reserve_phone }) => (isPhone(reserve_phone) ? undefined : t('phone_four_to_twelve_tip')),
        },
        { label: 'reserve_at', kind: 'date', time: true, at: 'reserve_at', required: true },
        { label: 'reserve_count', kind: 'number', decimals: 0, max: '9999', at: 'reserve_count' },
        {
          label: 'reserve_table',
          kind: 'choose',
          show: ({ table_name }) => table_name,
          async choose({ reserve_at, id }) {
            const table = await choose('reserveTable', { reserve_at, id }, 'onChoose');
            return table && ((now) => ({ ...now, table_id: table.id, table_name: table.title }));
          },
          empty: (now) => ({ ...now, table_id: '', table_name: '' }),
        },
        { label: 'remark', kind: 'text', at: 'memo', long: true, max: 200 },
      ],
    },
  ],
  cancels: true,
  actions: [
    {
      label: 'confirm',
      creates: ({ id }) => id === '',
      call: (written, { user }) => {
        const body = bodyOf(written, user.locationId);
        return written.id ? api.editTableReserveOrder({ ...body, id: written.id }) : api.addTableReserveOrder(body);
      },
      async look(written, { user }) {
        const found = await api.queryLocationReserveTableList({
          date_type: 'RESERVE',
          location_id: user.locationId,
          limit: 1000,
          offset: 0,
          reserve_phone: written.reserve_phone,
        });
        return found.isSuccess() ? rowsIn(found).some((one) => isSame(one, written)) && {} : undefined;
      },
      crash: '保存预订单异常',
      log: ({ id, reserver }) => ({
        operate_cmd: t(id ? 'edit' : 'create'),
        operate_content: `${t('table_reserve')}[${reserver}]`,
        operate_func: t('table_reserve'),
      }),
      diary: ({ id, reserve_at }) => `${id ? '编辑' : '新增'}预订单[${reserve_at}]`,
      done(_, { leave }) {
        store.dispatch(updateReserve());
        Toast.success(t('save_success'), 1.5);
        leave().goBack();
      },
    },
  ],
};
