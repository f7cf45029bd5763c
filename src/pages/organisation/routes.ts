// Staff accounts, stores and the tables of stores.
import { staffRights, type StaffRoutes, staffRoutes } from './staff/routes';
import { stationRights, type StationRoutes, stationRoutes } from './stations/routes';
import { storeRecordRights, type StoreRecordRoutes, storeRecordRoutes } from './stores/routes';

export type OrganisationRoutes = StaffRoutes & StoreRecordRoutes & StationRoutes;
export const organisationRoutes: OrganisationRoutes = { ...staffRoutes, ...storeRecordRoutes, ...stationRoutes };
export const organisationRights = { ...staffRights, ...storeRecordRights, ...stationRights };
