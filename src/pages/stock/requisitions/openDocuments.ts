import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import type { Requisition, RequisitionLine } from './api';
import { requisition } from './requisition';

export const requisitions: Documents<Requisition, RequisitionLine> = documentsOf(requisition);
