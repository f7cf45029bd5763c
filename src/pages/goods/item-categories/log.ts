import { recordLog } from '@/core/journal/recordLog';
import { untranslated } from '@/core/texts';

export const logOf = recordLog(untranslated('物品分类'));
