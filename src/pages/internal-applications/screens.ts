import { type Documents, documentsOf } from '@/components/documents/open/opening';
import { screensOf } from '@/components/documents/screensOf';
import type { InnerApplyLine, InnerApplyOrder } from './api';
import { internalApplication } from './internalApplication';

const opened: Documents<InnerApplyOrder, InnerApplyLine> = documentsOf(internalApplication);
export const applications = screensOf(opened);
