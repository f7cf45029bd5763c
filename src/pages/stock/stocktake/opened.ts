import { type Documents, documentsOf } from '@/machines/documents/open/opening';
import type { CheckLine, CheckOrder } from './checkApi';
import { checkOrder } from './checkOrder';

export const checkOrders: Documents<CheckOrder, CheckLine> = documentsOf(checkOrder);
