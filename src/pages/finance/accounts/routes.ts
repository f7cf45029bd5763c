import type { PermissionFlag } from '@/core/rights/permission';

const pickers = () => import('./pickers');
export const accountRoutes = {
  selectMultipleAccount: () => pickers().then((all) => all.SelectMultipleAccount),
  selectSingleAccount: () => pickers().then((all) => all.SelectSingleAccount),
} as const;
export type AccountRoutes = typeof accountRoutes;
/** Whoever may see a page that accounts are chosen for. */
const anyFinance: readonly PermissionFlag[] = [
  'financeAccountReadEnable',
  'withdrawalRecordsQueryEnable',
  'paymentRecordsQueryEnable',
  'settlementOrderQueryEnable',
  'financeAccountFlowReadEnable',
  'recordAccountFlowReadEnable',
  'FlowSummaryReadEnable',
];
export const accountRights = { selectMultipleAccount: anyFinance, selectSingleAccount: anyFinance } as const;
