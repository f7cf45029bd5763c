import { processError, toviLog } from '@/core/journal/report';
import { dropRows } from '@/core/store/rows';
import { store } from '@/core/store';
import { logoutRequest } from '@/core/store/user';
import { systemLog } from '@/core/journal/systemLog';
import { t } from '@/core/texts';

/** The log still tells who signed out: it goes first. What the phone kept of the person's settings goes, too. */
export function signOut(): void {
  systemLog({
    data: { operate_cmd: t('out'), operate_content: '', operate_func: t('user') },
    startOperateConsumeTime: Date.now(),
  });
  dropRows().catch((error: unknown) => processError(error, '清除本地配置异常'));
  store.dispatch(logoutRequest());
  toviLog(t('login_out'));
}
