// Stores and their warehouses, and what choice pages offer.
import { getChainLocation } from '../src/core/api/locations';
import { getChainStaff, getChoices, getLocationWarehouse } from '../src/components/pickers/api';
import { on, pageOf } from './answer';
import { locations, reasons, staff, suppliers, warehouses } from './seed';
import { listOf } from './stock';

on(getChainLocation, (query) => {
  const ids = listOf(query.location_id_list);
  const rows = locations.filter(({ id }) => !ids.length || ids.includes(id));
  return pageOf(query, rows, ({ name }) => name);
});
on(getLocationWarehouse, (query) =>
  pageOf(
    query,
    warehouses.filter(({ location_id }) => listOf(query.location_id_list).includes(location_id)),
    ({ storehouse_name }) => storehouse_name,
  ),
);
on(getChoices, (query) => {
  const of: Readonly<Record<string, { id: string; name: string }[]>> = {
    store: locations.filter(({ headquarters }) => !headquarters).map(({ id, name }) => ({ id, name })),
    supplier: suppliers.map(({ id, name }) => ({ id, name })),
    warehouse: warehouses.map((one) => ({ id: String(one.storehouse_num), name: one.storehouse_name })),
    staff: staff.map(({ id, full_name }) => ({ id, name: full_name })),
    reason: reasons.map(({ id, reason }) => ({ id, name: reason })),
  };
  return pageOf(query, of[query.of] ?? [], ({ name }) => name);
});
on(getChainStaff, (query) => {
  const places = listOf(query.location_id_list);
  return pageOf(
    query,
    staff.filter(({ location_id_list }) => !places.length || location_id_list.some((id) => places.includes(id))),
    ({ full_name }) => full_name,
  );
});
