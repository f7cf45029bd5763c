import { recordLog } from '@/core/logging/recordLog';
import { untranslated } from '@/core/texts';

export const logOf = recordLog(untranslated('物品分类'));
