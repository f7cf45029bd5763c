import type { OperationLogRecord } from '@/core/journal/systemLog';
import { t, type TextKey } from '@/core/texts';

const ARCHIVE = '物品分类';
/** What the merchant's log says of a change. */
export const logOf = (command: TextKey, name?: string): OperationLogRecord => ({
  operate_cmd: t(command),
  operate_content: `${t(command)}${ARCHIVE}${name === undefined ? '' : `[${name.trim()}]`}`,
  operate_func: ARCHIVE,
});
