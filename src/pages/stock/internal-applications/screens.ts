import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import type { InnerApplyLine, InnerApplyOrder } from './api';
import { internalApplication } from './internalApplication';

const opened: Documents<InnerApplyOrder, InnerApplyLine> = documentsOf(internalApplication);
export const applications = screensOf(opened);
