import { useCallback, useRef } from 'react';
import { systemLog } from '@/core/logging/systemLog';
import { type ApiResult, isAnswered } from '@/core/server/http';
import { t, type TextKey } from '@/core/texts';
import type { VisitLog } from './description';

/** Writes each visit to the merchant's log, as soon as the first page has come; with `everyPage` each page that comes. */
export function useVisitLog<A extends unknown[], R>(
  visitLog: TextKey | VisitLog | undefined,
  load: (...args: A) => Promise<ApiResult<R[]>>,
) {
  const logged = useRef(false);
  return useCallback(
    async (...args: A): Promise<ApiResult<R[]>> => {
      const startOperateConsumeTime = Date.now();
      const response = await load(...args);
      if (!visitLog) return response;
      const { content, feature, includesRefused, everyPage }: VisitLog =
        typeof visitLog === 'string' ? { content: visitLog, feature: visitLog } : visitLog;
      if (logged.current && !everyPage) return response;
      if (response.isSuccess() || (includesRefused && isAnswered(response.fail()))) {
        logged.current = true;
        systemLog({
          data: { operate_cmd: t('check'), operate_content: t('check') + t(content), operate_func: t(feature) },
          startOperateConsumeTime,
        });
      }
      return response;
    },
    [visitLog, load],
  );
}
