import { screensOf } from '@/machines/documents/screensOf';
import { requisitions } from './openDocuments';

export const orders = screensOf(requisitions);
export { AddProductOrder } from './NewRequisition';
