import { useState } from 'react';
import { Keyboard, ScrollView } from 'react-native';
import { BottomViewPanel, Card, CardRow, TitledPage } from '@/components';
import { reasonOf } from '@/components/calls';
import { loginCode, resetPassword } from '@/core/api/account';
import { useAppNavigation } from '@/core/navigation';
import { Portal, Toast } from '@/core/overlay';
import { processError, toviLog } from '@/core/report';
import { store, useAppInfo } from '@/core/store';
import { logoutRequest } from '@/core/store/user';
import { systemLog } from '@/core/systemLog';
import { checkPassWord } from '@/core/textChecks';
import { t } from '@/core/texts';
import { SMSCode } from '@/kit';
import { scaleSize } from '@/kit/units';

const offline = (): boolean => {
  if (store.getState().system.netStatus) return false;
  Toast.fail(t('network_error'), 1.5);
  return true;
};
/** A new password, allowed by a code that goes to the account's phone. */
export function UpdatePassword() {
  const { goBack } = useAppNavigation();
  const username = useAppInfo(({ user }) => user.userDetails?.phone ?? '');
  const [form, setForm] = useState({ new_password: '', confirm_password: '', verify_code: '' });
  const [busy, setBusy] = useState(false);
  const { new_password, confirm_password, verify_code } = form;
  const field = (name: keyof typeof form) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((now) => ({ ...now, [name]: text.trim() })),
    selectTextOnFocus: true,
  });
  const sendCode = async (): Promise<boolean> => {
    if (offline()) return false;
    const toast = Toast.loading(t('send_verify_code_loading'), 0);
    try {
      const result = await loginCode({ username });
      Portal.remove(toast);
      if (result.isSuccess()) Toast.success(t('verify_code_success'), 1);
      else Toast.fail(reasonOf(result.fail()), 1.5);
      return result.isSuccess();
    } catch (error) {
      Portal.remove(toast);
      Toast.fail(t('phone_no_register'), 1.5);
      processError(error, t('obtain_verify_code_error'));
      return false;
    }
  };
  const change = async () => {
    const startOperateConsumeTime = Date.now();
    Keyboard.dismiss();
    if (!checkPassWord(new_password) || !checkPassWord(confirm_password))
      return void Toast.fail(t('new_password_validate'), 1.5);
    if (new_password !== confirm_password) return void Toast.fail(t('password_different_verify'), 1.5);
    if (busy || offline()) return undefined;
    setBusy(true);
    const toast = Toast.loading(t('loading'), 10);
    try {
      const result = await resetPassword({ username, ...form });
      if (result.isFail() || !result.success().data) return void Toast.fail(reasonOf(result.fail()), 1.5);
      systemLog({
        data: {
          operate_cmd: t('edit_password'),
          operate_content: '',
          operate_func: `${t('setting')}-${t('edit_password')}`,
        },
        startOperateConsumeTime,
      });
      toviLog('修改密码');
      Portal.remove(toast);
      Toast.success(t('edit_password_success'), 1.5);
      store.dispatch(logoutRequest());
    } catch (error) {
      Toast.fail(t('edit_password_error'), 1.5);
      processError(error, `${t('edit_password')}${t('exception')}`);
    } finally {
      Portal.remove(toast);
      setBusy(false);
    }
    return undefined;
  };
  const secret = {
    secureTextEntry: true,
    maxLength: 30,
    autoCapitalize: 'none',
    autoComplete: 'new-password',
  } as const;
  return (
    <TitledPage title={t('change_password')} onBack={goBack}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={{ padding: scaleSize(10) }}>
        <Card showHeader={false} emptyPaddingVertical>
          <CardRow
            type="textInput"
            label={t('new_password')}
            inputProps={{ ...field('new_password'), ...secret, placeholder: t('enter_new_password') }}
            showDivider
          />
          <CardRow
            type="textInput"
            label={t('comfirm_password')}
            inputProps={{ ...field('confirm_password'), ...secret, placeholder: t('enter_comfirm_password') }}
            showDivider
          />
          <CardRow
            type="textInput"
            label={t('verify_code')}
            inputProps={{
              ...field('verify_code'),
              keyboardType: 'number-pad',
              maxLength: 6,
              placeholder: t('enter_verify_code'),
            }}
            otherContent={<SMSCode request={sendCode} color="primary" sendAfterText={t('send_after_content')} />}
          />
        </Card>
      </ScrollView>
      <BottomViewPanel
        isSingleButton
        confirmText={t('comfirm_change')}
        disabled={!new_password || !confirm_password || verify_code.length !== 6}
        onConfirm={() => void change()}
      />
    </TitledPage>
  );
}
