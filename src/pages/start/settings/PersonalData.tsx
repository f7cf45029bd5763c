import { useState } from 'react';
import { Image, ScrollView, View } from 'react-native';
import { Card, SettingRow, TitledPage } from '@/components';
import { useCall } from '@/components/calls';
import { phoneText } from '@/components/figures';
import { Loaded } from '@/components/page/Loaded';
import { FieldRow } from '@/components/rows/FieldRow';
import { photosFrom, usePhotoPicker } from '@/components/uploads/photos';
import { type Account, avatarUpload, getAccountInfo } from '@/core/api/account';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { withData } from '@/core/server/http';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { light_blue_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { filePart } from '@/platform/filePart';
import { ChangeLanguage } from './ChangeLanguage';

/** The signed-in account: who it is, its picture and its language. */
export function PersonalData() {
  const { goBack } = useAppNavigation();
  return (
    <TitledPage title={t('个人资料')} onBack={goBack}>
      <Loaded id="me" load={async () => withData(await getAccountInfo(), t('request_detail_fail'))}>
        {(account) => <AccountData account={account} />}
      </Loaded>
    </TitledPage>
  );
}
function AccountData({ account }: { account: Account }) {
  const [photo, setPhoto] = useState(account.avatar);
  const [run] = useCall();
  usePhotoPicker();
  const change = async () => {
    const [chosen] = await photosFrom('library', { limit: 1, shrink: true });
    if (!chosen) return;
    const file = await filePart(chosen.uri, chosen.fileName ?? 'avatar.jpg');
    await run(() => avatarUpload({ file }), {
      crashTitle: '更换头像异常',
      loadingText: t('uploading'),
      onDone: () => {
        setPhoto(chosen.uri);
        Toast.success(t('save_success'), 1);
      },
    });
  };
  const size = scaleSize(44);
  const round = { width: size, height: size, borderRadius: size / 2 };
  return (
    <ScrollView contentContainerStyle={{ padding: scaleSize(10) }}>
      <Card showHeader={false} emptyPaddingVertical>
        <FieldRow label={t('photo')} arrow onPress={() => void change()} style={{ minHeight: scaleSize(64) }}>
          {photo ? (
            <Image source={{ uri: photo }} style={round} />
          ) : (
            <View
              style={[round, { backgroundColor: light_blue_color, alignItems: 'center', justifyContent: 'center' }]}
            >
              <Text color="primary">{account.full_name.slice(0, 1)}</Text>
            </View>
          )}
        </FieldRow>
        <SettingRow label={t('full_name')} value={account.full_name} fixed divider />
        <SettingRow label={t('phone_number')} value={phoneText(account.phone)} fixed divider />
        <ChangeLanguage accountInfo={account} />
      </Card>
    </ScrollView>
  );
}
