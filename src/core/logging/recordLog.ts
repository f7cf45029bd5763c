import { t, type TextKey } from '../texts';
import type { OperationLogRecord } from './systemLog';

/** A line about records for the merchant's log: what they are, what was done with them, and their names. */
export const recordLog =
  (recordKind: TextKey) =>
  (command: TextKey, names?: string): OperationLogRecord => ({
    operate_cmd: t(command),
    operate_content: t(command) + t(recordKind) + (names === undefined ? '' : `[${names.trim()}]`),
    operate_func: t(recordKind),
  });
