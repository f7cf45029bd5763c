import { recordLog } from '@/core/journal/recordLog';
import { asIs } from '@/core/texts';

export const logOf = recordLog(asIs('物品分类'));
