// Stores, regions, warehouses and staff, and what choice pages offer of them.
import {
  getAllbranchs,
  getChainLocation,
  getDistributionByLocation,
  getHeadquarters,
  searchWithLocation,
} from '../src/core/api/locations';
import { getChainStaff, getLocationWarehouse, getSuppliers } from '../src/components/pickers/api';
import { on, pageOf } from './answer';
import { regions, stores } from './people';
import { locations, staff, suppliers, warehouses } from './seed';
import { listOf } from './stock';

on(getChainLocation, (query) => {
  const ids = listOf(query.location_id_list);
  const rows = locations.filter(({ id }) => !ids.length || ids.includes(id));
  return pageOf(query, rows, ({ name }) => name);
});
on(getAllbranchs, (query) => {
  const ids = listOf(query.location_id_list);
  const rows = stores.filter(({ id, active }) => active && (!ids.length || ids.includes(id)));
  return pageOf(query, rows, ({ name }) => name);
});
on(searchWithLocation, (query) =>
  regions
    .filter(({ id }) => !query.location_zone_id || query.location_zone_id === 'z0' || id === query.location_zone_id)
    .map((zone, at) => ({
      ...zone,
      deep_level: zone.parent_id ? 2 : 1,
      position: at,
      location_list: stores.filter(({ location_zone_id, active }) => active && location_zone_id === zone.id),
    })),
);
const [head, centre] = locations;
on(getHeadquarters, () => ({ id: head?.id ?? '', name: head?.name ?? '' }));
on(getDistributionByLocation, () => centre ?? null);
on(getLocationWarehouse, (query) =>
  pageOf(
    query,
    warehouses.filter(({ location_id }) => listOf(query.location_id_list).includes(location_id)),
    ({ storehouse_name }) => storehouse_name,
  ),
);
on(getSuppliers, (query) => pageOf({ ...query, search: query.query_name }, suppliers, ({ name }) => name));
on(getChainStaff, (query) => {
  const places = listOf(query.location_id_list);
  return pageOf(
    query,
    staff.filter(({ location_id_list }) => !places.length || location_id_list.some((id) => places.includes(id))),
    ({ full_name }) => full_name,
  );
});
