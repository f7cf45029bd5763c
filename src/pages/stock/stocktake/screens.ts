import { type Documents, documentsOf } from '@/machines/documents/open/opening';
import { screensOf } from '@/machines/documents/screensOf';
import { adjustment } from './adjustment';
import type { AdjustmentLine, AdjustmentOrder } from './api';

const opened: Documents<AdjustmentOrder, AdjustmentLine> = documentsOf(adjustment);
export const adjustments = screensOf(opened);
