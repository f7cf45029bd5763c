import { toviLog } from '@/core/report';
import { store } from '@/core/store';
import { logoutRequest } from '@/core/store/user';
import { systemLog } from '@/core/systemLog';
import { t } from '@/core/texts';

/** The log still tells who signed out: it goes first. */
export function signOut(): void {
  systemLog({
    data: { operate_cmd: t('out'), operate_content: '', operate_func: t('user') },
    startOperateConsumeTime: Date.now(),
  });
  store.dispatch(logoutRequest());
  toviLog(t('login_out'));
}
