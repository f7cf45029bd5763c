import { sendCode } from '@/components/calls/sendCode';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import { formPage } from '@/machines/forms/FormPage';
import { newPassword } from '@/machines/forms/newPassword';
import { isPhone } from './rules';

const wrongPhone = () => t('please_enter_a_phone_number_in_the_correct_format');

/** A forgotten password: a code to the phone allows a new one. */
export const ResetPassword = formPage(
  newPassword<{ phone?: string }>({
    title: 'reset_password',
    phoneIn: ({ phone = '' }) => phone,
    phoneRow: {
      label: 'phone_number',
      kind: 'text',
      field: 'username',
      placeholder: 'please_input_cell_phone_number',
      inputType: 'number',
      strip: /\s/g,
      max: 11,
      validate: ({ username }) => (isPhone(username) ? undefined : wrongPhone()),
    },
    async sendCode(username) {
      if (!isPhone(username)) {
        Toast.fail(wrongPhone(), 1.5);
        return false;
      }
      const { solveCaptcha } = await import('@/components/captcha');
      return Boolean(await solveCaptcha()) && sendCode(username);
    },
    onDone: (_, { leave }) => {
      Toast.success(t('edit_password_success'), 1.5);
      leave().goBack();
    },
  }),
);
