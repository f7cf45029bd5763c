// What stores of the partner system order, send and apply for.
import { bridgeTransferRights, type BridgeTransferRoutes, bridgeTransferRoutes } from './transfers/routes';

export type BridgeRoutes = BridgeTransferRoutes;
export const bridgeRoutes: BridgeRoutes = { ...bridgeTransferRoutes };
export const bridgeRights = { ...bridgeTransferRights };
