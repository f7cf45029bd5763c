// The merchant's money accounts, what moves between them, and the papers that open them.
import { accountRights, type AccountRoutes, accountRoutes } from './accounts/routes';
import { flowRights, type FlowRoutes, flowRoutes } from './flows/routes';
import { onboardingRights, type OnboardingRoutes, onboardingRoutes } from './onboarding/routes';
import { settlementRights, type SettlementRoutes, settlementRoutes } from './orders/routes';

export type FinanceRoutes = AccountRoutes & SettlementRoutes & FlowRoutes & OnboardingRoutes;
export const financeRoutes: FinanceRoutes = {
  ...accountRoutes,
  ...settlementRoutes,
  ...flowRoutes,
  ...onboardingRoutes,
};
export const financeRights = { ...accountRights, ...settlementRights, ...flowRights, ...onboardingRights };
