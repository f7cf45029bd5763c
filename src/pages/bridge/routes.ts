// What stores of the partner system order, send and apply for.
import { bridgeApplicationRights, type BridgeApplicationRoutes, bridgeApplicationRoutes } from './applications/routes';
import { bridgeTransferRights, type BridgeTransferRoutes, bridgeTransferRoutes } from './transfers/routes';

export type BridgeRoutes = BridgeTransferRoutes & BridgeApplicationRoutes;
export const bridgeRoutes: BridgeRoutes = { ...bridgeTransferRoutes, ...bridgeApplicationRoutes };
export const bridgeRights = { ...bridgeTransferRights, ...bridgeApplicationRights };
