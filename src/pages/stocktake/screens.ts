import { type Opened, openedOf } from '@/components/documents/open/opening';
import { screensOf } from '@/components/documents/screensOf';
import { adjustment } from './adjustment';
import type { AdjustmentLine, AdjustmentOrder } from './api';

const opened: Opened<AdjustmentOrder, AdjustmentLine> = openedOf(adjustment);
export const adjustments = screensOf(opened);
