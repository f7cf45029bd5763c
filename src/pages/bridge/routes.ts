// What stores of the partner system order, send and apply for.
import { bridgeRequisitionRights, type BridgeRequisitionRoutes, bridgeRequisitionRoutes } from './requisitions/routes';
import { bridgeTransferRights, type BridgeTransferRoutes, bridgeTransferRoutes } from './transfers/routes';

export type BridgeRoutes = BridgeTransferRoutes & BridgeRequisitionRoutes;
export const bridgeRoutes: BridgeRoutes = { ...bridgeTransferRoutes, ...bridgeRequisitionRoutes };
export const bridgeRights = { ...bridgeTransferRights, ...bridgeRequisitionRights };
