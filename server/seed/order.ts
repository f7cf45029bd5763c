import type * as api from '../../src/pages/selling/orders/api';

export interface Order extends api.SalesOrder {
  pos_staff_id?: string;
  sale_staff_id?: string;
  /** Ordered for later. */
  reserve_is?: boolean;
  /** The table was cleared, and nobody paid for it. */
  cleared?: true;
}
