import { screensOf } from '@/machines/documents/screensOf';
import { requisitions } from './opened';

export const orders = screensOf(requisitions);
export { AddProductOrder } from './AddProductOrder';
