import { useEffect, useRef } from 'react';
import { processError } from '@/core/logging/logger';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { useAppInfo } from '@/core/store';
import type { SignedInUser } from '@/core/store/user';
import { t } from '@/core/texts';

export const isComplete = ({ branch, merchant }: SignedInUser): boolean => Boolean(branch?.id && merchant?.merchant_id);

/** Without a merchant or branch nothing on the tabs works: back to the choice. */
export function useSignInCheck(): void {
  const { addListener, openByName } = useAppNavigation();
  const user = useAppInfo((state) => state.user);
  const isShown = useRef(true);
  useEffect(() => {
    const check = () => {
      if (!isShown.current || !user.access_token || isComplete(user)) return;
      processError(new Error(`merchant ${user.merchant?.merchant_id}, branch ${user.branch?.id}`), '数据丢失记录');
      Toast.info(t('登录信息已失效'), 0.8, () => openByName('merchant', { source: 'mine', canBack: false }), false);
    };
    check();
    const unsubscribers = [
      addListener('focus', () => {
        isShown.current = true;
        check();
      }),
      addListener('blur', () => void (isShown.current = false)),
    ];
    return () => unsubscribers.forEach((unsubscribe) => unsubscribe());
  }, [user, addListener, openByName]);
}
