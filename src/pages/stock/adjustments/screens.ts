import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import { adjustment } from './adjustment';
import type { AdjustmentLine, AdjustmentOrder } from './api';

const adjustments: Documents<AdjustmentOrder, AdjustmentLine> = documentsOf(adjustment);
export const { List, Form, Page, Detail, LineDetail, Goods, Search, Line } = screensOf(adjustments);
