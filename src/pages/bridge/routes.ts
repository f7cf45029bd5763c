// What stores of the partner system order, send and apply for.
import { arrivalRights, type ArrivalRoutes, arrivalRoutes } from './arrivals/routes';
import { bridgeTransferRights, type BridgeTransferRoutes, bridgeTransferRoutes } from './transfers/routes';

export type BridgeRoutes = BridgeTransferRoutes & ArrivalRoutes;
export const bridgeRoutes: BridgeRoutes = { ...bridgeTransferRoutes, ...arrivalRoutes };
export const bridgeRights = { ...bridgeTransferRights, ...arrivalRights };
