// What stores of the partner system order, send and apply for.
import { bridgeApplicationRights, type BridgeApplicationRoutes, bridgeApplicationRoutes } from './applications/routes';
import { arrivalRights, type ArrivalRoutes, arrivalRoutes } from './arrivals/routes';
import { bridgeRequisitionRights, type BridgeRequisitionRoutes, bridgeRequisitionRoutes } from './requisitions/routes';
import { bridgeTransferRights, type BridgeTransferRoutes, bridgeTransferRoutes } from './transfers/routes';

export type BridgeRoutes = BridgeTransferRoutes & BridgeRequisitionRoutes & BridgeApplicationRoutes & ArrivalRoutes;
export const bridgeRoutes: BridgeRoutes = {
  ...bridgeTransferRoutes,
  ...bridgeRequisitionRoutes,
  ...bridgeApplicationRoutes,
  ...arrivalRoutes,
};
export const bridgeRights = {
  ...bridgeTransferRights,
  ...bridgeRequisitionRights,
  ...bridgeApplicationRights,
  ...arrivalRights,
};
