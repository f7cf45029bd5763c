import type { Decimal } from '../../src/core/numbers';
import type * as api from '../../src/pages/selling/orders/api';

export interface Costed {
  /** What one of them had cost when it was sold. */
  cost?: Decimal;
}
export interface Order extends api.SalesOrder {
  detail_list?: readonly (api.OrderLine & Costed)[];
  pos_staff_id?: string;
  sale_staff_id?: string;
  /** Ordered for later. */
  reserve_is?: boolean;
  /** The table was cleared, and nobody paid for it. */
  cleared?: true;
}
