import { useCallback } from 'react';
import { Loaded } from '@/components/Loaded';
import { TitledPage } from '@/components/layout/TitledPage';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { useLocationId } from '@/core/rights/user';
import { type ApiResult, fail, rowsIn, success } from '@/core/server/http';
import { t } from '@/core/texts';
import { getTableDetail, type SeatedTable, seat, type Table, TableBoard, type Zone } from '@/pages/tables';
import { type Reservation, reservationsOn } from './api';

interface Props {
  reserve_at: string;
  /** The reservation that is being changed: its own table is free for it. */
  id?: string;
  onChoose: (table: Table) => void;
}
interface Read {
  zones: readonly Zone[];
  reserved: readonly Reservation[];
}
const NEAR = 2; // hours that guests stay
/** Who sits there about that time; people move on after a while. */
const isNear = (a: string, b: string) =>
  Math.abs(new Date(a.replace(' ', 'T')).getTime() - new Date(b.replace(' ', 'T')).getTime()) < NEAR * 3_600_000;

/** A table for guests who come later: those of the hour are taken, whoever sits there now. */
export function ReserveTable({ reserve_at, id, onChoose }: Props) {
  const { goBack } = useAppNavigation();
  const location_id = useLocationId();
  const load = useCallback(async (): Promise<ApiResult<Read>> => {
    const [zones, reserved] = await Promise.all([
      getTableDetail({ location_id }),
      reservationsOn(reserve_at.slice(0, 10), location_id),
    ]);
    if (zones.isFail()) return fail(zones.fail());
    return reserved.isFail()
      ? fail(reserved.fail())
      : success({ data: { zones: rowsIn(zones), reserved: rowsIn(reserved) } });
  }, [location_id, reserve_at]);
  return (
    <TitledPage title={t('choose_table')} onBack={goBack}>
      <Loaded id={reserve_at} load={load}>
        {({ zones, reserved }) => {
          // Each reservation of the hour stands where an order would.
          const taken = reserved
            .filter((one) => one.id !== id && one.table_id && isNear(one.reserve_at, reserve_at))
            .map((one) => ({
              id: one.id,
              location_table_id: one.table_id,
              created_at: one.reserve_at,
              diners_number: Number(one.reserve_count) || undefined,
            }));
          const isTaken = ({ table_orders }: SeatedTable) => table_orders.length > 0;
          return (
            <TableBoard
              {...seat(zones, taken, t('all'))}
              isOff={isTaken}
              onTable={(table) => {
                if (isTaken(table)) return void Toast.warning(t('table_is_reserved'), 1.5);
                onChoose(table);
                return goBack();
              }}
            />
          );
        }}
      </Loaded>
    </TitledPage>
  );
}
