import { sendCode } from '@/components/calls/sendCode';
import { Toast } from '@/core/overlay';
import { store } from '@/core/store';
import { logoutRequest } from '@/core/store/user';
import { t } from '@/core/texts';
import { formPage } from '@/machines/forms/FormPage';
import { newPassword } from '@/machines/forms/newPassword';

export const UpdatePassword = formPage(
  newPassword<object>({
    title: 'change_password',
    phoneIn: () => store.getState().user.userDetails?.phone ?? '',
    sendCode,
    operationLog: () => ({
      operate_cmd: t('edit_password'),
      operate_content: '',
      operate_func: `${t('setting')}-${t('edit_password')}`,
    }),
    appLog: () => '修改密码',
    onDone: () => {
      Toast.success(t('edit_password_success'), 1.5);
      store.dispatch(logoutRequest());
    },
  }),
);
