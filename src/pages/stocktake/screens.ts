import { type Documents, documentsOf } from '@/components/documents/open/opening';
import { screensOf } from '@/components/documents/screensOf';
import { adjustment } from './adjustment';
import type { AdjustmentLine, AdjustmentOrder } from './api';

const opened: Documents<AdjustmentOrder, AdjustmentLine> = documentsOf(adjustment);
export const adjustments = screensOf(opened);
