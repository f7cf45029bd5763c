import { useCallback, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useCloseOnBack } from '@/components/filters/useCloseOnBack';
import type { SignIn as Answer } from '@/core/api/account';
import { resetTo } from '@/core/navigation';
import { store } from '@/core/store';
import { loginRequest, nobody } from '@/core/store/user';
import { t } from '@/core/texts';
import { Text, Touchable } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { AppLogo } from './AppLogo';
import { Tabs } from './fields';
import type { LoginType } from './rules';
import { MainContainer } from './SignInForm';

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: white_color },
  content: { flexGrow: 1, paddingTop: scaleSize(88), paddingHorizontal: scaleSize(30), paddingBottom: scaleSize(30) },
  other: { alignSelf: 'center', minHeight: 44, justifyContent: 'center' },
});
/** The first screen of a phone on which nobody is signed in. */
export function SignIn() {
  const [loginType, setLoginType] = useState<LoginType>('PWD');
  const [secondPhone, setSecondPhone] = useState<string>();

  const handleAnswer = ({ access_token, refresh_token, userDetails }: Answer, secondFactor?: boolean) => {
    if (secondFactor) return setSecondPhone(userDetails.phone); // nothing of this answer is kept
    const cb = () => resetTo('merchant');
    return void store.dispatch(loginRequest({ user: { ...nobody, access_token, refresh_token, userDetails }, cb }));
  };
  const backToFirst = useCallback(() => setSecondPhone(undefined), []);
  useCloseOnBack(secondPhone !== undefined, backToFirst);
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      <AppLogo />
      {secondPhone ? (
        <>
          <Text size="xs" bottom={scaleSize(15)}>
            {t('second_step', { phone: `${secondPhone.slice(0, 3)}****${secondPhone.slice(-4)}` })}
          </Text>
          <MainContainer key="second" loginType="SMS" phone={secondPhone} onSubmit={handleAnswer} />
          <Touchable role="button" style={styles.other} onPress={backToFirst}>
            <Text size="xs" color="primary">
              {t('other_account')}
            </Text>
          </Touchable>
        </>
      ) : (
        <>
          <Tabs
            tabs={[
              { key: 'PWD', title: t('password_sign_in') },
              { key: 'SMS', title: t('code_sign_in') },
            ]}
            loginType={loginType}
            onChange={setLoginType}
          />
          <MainContainer loginType={loginType} onSubmit={handleAnswer} />
        </>
      )}
    </ScrollView>
  );
}
