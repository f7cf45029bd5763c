// The orders that this world began with, whatever has become of them since.
import { seededOrders } from '../seed/orders';
import { records } from './world';

export const firstOrders = records(seededOrders);
