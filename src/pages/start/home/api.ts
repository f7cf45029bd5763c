import { api } from '@/core/server/http';
import { serverFinancePath } from '@/core/server/paths';

/** What a store owes for its settlements. */
export interface LocationSettlementOverdue {
  /** MANUAL: somebody closed the store. */
  close_type?: string;
  location_close_is?: boolean;
  overdue_order_count?: number;
  finance_balance?: string | number;
  location_settlement_order?: { id: string; control_type?: string; payment_date?: string };
}
export const getLocationSettlementOverdue = api.get<{ location_id?: string }, LocationSettlementOverdue | null>(
  `${serverFinancePath}/location_settlement_orders/overdue.json`,
);
