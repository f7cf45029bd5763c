import { useState } from 'react';
import { ScrollView, View } from 'react-native';
import { resetPassword } from '@/core/api/account';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { checkPassWord } from '@/core/texts/textChecks';
import { Header, HeaderBack } from '@/components';
import { useCall } from '@/components/calls';
import { sendCode } from '@/components/sendCode';
import { Button, Page, SMSCode } from '@/kit';
import { white_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import { FieldInput } from './fields';
import { isPhone } from './rules';

/** A forgotten password: a code to the phone allows a new one. */
export function ResetPassword({ phone = '' }: { phone?: string }) {
  const { goBack } = useAppNavigation();
  const [run, busy] = useCall();
  const [form, setForm] = useState({ username: phone, verify_code: '', new_password: '', confirm_password: '' });
  const field = (name: keyof typeof form) => ({
    value: form[name],
    onChangeText: (text: string) => setForm((now) => ({ ...now, [name]: text })),
  });
  const askCode = async (): Promise<boolean> => {
    if (!isPhone(form.username)) {
      Toast.fail(t('please_enter_a_phone_number_in_the_correct_format'), 1.5);
      return false;
    }
    const { solveCaptcha } = await import('@/components/captcha');
    return Boolean(await solveCaptcha()) && sendCode(form.username);
  };
  const wrong = (): string | undefined => {
    if (!isPhone(form.username)) return t('please_enter_a_phone_number_in_the_correct_format');
    if (!form.verify_code) return t('verify_code_not_empty');
    if (!checkPassWord(form.new_password)) return t('new_password_validate');
    return form.new_password === form.confirm_password ? undefined : t('password_different_verify');
  };
  const save = () => {
    const complaint = wrong();
    if (complaint) return void Toast.fail(complaint, 1.5);
    const done = () => {
      Toast.success(t('edit_password_success'), 1.5);
      goBack();
    };
    return void run(() => resetPassword(form), { title: t('edit_password_error'), done });
  };
  const secret = { secureTextEntry: true, autoCapitalize: 'none', autoComplete: 'new-password' } as const;
  return (
    <Page>
      <Header title={t('reset_password')} left={<HeaderBack onPress={goBack} />} />
      <ScrollView keyboardShouldPersistTaps="handled">
        <View
          style={{
            margin: scaleSize(10),
            paddingHorizontal: scaleSize(15),
            borderRadius: scaleSize(10),
            backgroundColor: white_color,
          }}
        >
          <FieldInput
            {...field('username')}
            keyText={t('phone_number')}
            placeholder={t('please_input_cell_phone_number')}
            keyboardType="phone-pad"
            maxLength={11}
          />
          <FieldInput
            {...field('verify_code')}
            keyText={t('verify_code')}
            placeholder={t('enter_verify_code')}
            keyboardType="number-pad"
            Right={<SMSCode request={askCode} color="primary" />}
          />
          <FieldInput
            {...field('new_password')}
            {...secret}
            keyText={t('new_password')}
            placeholder={t('enter_new_password')}
          />
          <FieldInput
            {...field('confirm_password')}
            {...secret}
            keyText={t('comfirm_password')}
            placeholder={t('enter_comfirm_password')}
          />
        </View>
        <Button type="primary" isLoading={busy} style={{ margin: scaleSize(15) }} onPress={save}>
          {t('confirm')}
        </Button>
      </ScrollView>
    </Page>
  );
}
