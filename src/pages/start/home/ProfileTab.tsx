import { ScrollView, StyleSheet, View } from 'react-native';
import { Card, SettingRow } from '@/components';
import { usePress } from '@/components/calls';
import { confirm } from '@/components/dialogs';
import { clearAllOrderCache, countUnsent } from '@/core/drafts';
import { processError } from '@/core/logging/logger';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { titleScreens } from '@/core/screenTitles';
import { store, useAppInfo } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import { delay } from '@/core/wait';
import { Text, Touchable } from '@/kit';
import { white_color } from '@/kit/colors';
import { scaleSize } from '@/kit/units';
import { HomeBackground } from './HomeBackground';
import { signOut } from './signOut';

const styles = StyleSheet.create({
  who: {
    height: scaleSize(150),
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: scaleSize(15),
  },
  photo: {
    width: scaleSize(50),
    height: scaleSize(50),
    borderRadius: scaleSize(25),
    backgroundColor: white_color,
    alignItems: 'center',
    justifyContent: 'center',
  },
  content: { paddingHorizontal: scaleSize(10), paddingBottom: scaleSize(10) },
  out: {
    height: scaleSize(50),
    borderRadius: scaleSize(10),
    backgroundColor: white_color,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
interface Row {
  title: TextKey;
  route: string;
  parameters?: object;
}
const groups: readonly (readonly Row[])[] = [
  [{ title: '切换商户或门店', route: 'merchant', parameters: { source: 'mine', canBack: true } }],
  [
    { title: '个人资料', route: 'personalData' },
    { title: '修改密码', route: 'updatePassword' },
    { title: '消息设置', route: 'newsSetting' },
    { title: '硬件设置', route: 'hardwareSetting' },
    { title: '设置', route: 'setting' },
  ],
  [
    { title: '网络检测', route: 'netCheck' },
    { title: '关于', route: 'about' },
  ],
];
titleScreens(groups.flat());

/** Who is signed in, and what belongs to that person alone. */
export function Mine() {
  const { openByName } = useAppNavigation();
  const user = useAppInfo((state) => state.user);
  const name = user.staff_name ?? user.userDetails?.full_name ?? '';
  const open = ({ route, parameters }: Row) => openByName(route, parameters) || Toast.info(t('feature_not_open'));
  const [press] = usePress<'leave'>();
  // On a shared phone it is often the next person who signs somebody out.
  const leave = async () => {
    const count = await Promise.race([countUnsent(), delay(1000, 0)]); // a browser's database may hang
    const texts = [
      t('sign_out_question'),
      ...(count ? [t('unsent_of', { name, count })] : []),
      ...(store.getState().system.netStatus ? [] : [t('sign_out_offline')]),
    ];
    if (!(await confirm(texts, t('login_out'), true))) return;
    signOut(); // first: it makes a draft of the till's goods, which is removed with the others
    clearAllOrderCache().catch((error: unknown) => processError(error, '清除草稿异常'));
  };
  return (
    <View style={{ flex: 1 }}>
      <HomeBackground />
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.who}>
          <View style={styles.photo} aria-hidden>
            <Text size="h3" color="primary" fontWeight="500">
              {(user.merchant?.merchant_name ?? name).slice(0, 1)}
            </Text>
          </View>
          <View style={{ flex: 1 }}>
            <Text size="h4" color="white" fontWeight="500" numberOfLines={1}>
              {name}
            </Text>
            <Text size="xxs" color="white" numberOfLines={1}>
              {[user.merchant?.merchant_name, user.branch?.name].filter(Boolean).join(' · ')}
            </Text>
          </View>
        </View>
        {groups.map((rows) => (
          <Card key={rows[0]?.route} cardFlex={false} showHeader={false} emptyPaddingVertical>
            {rows.map((row, at) => (
              <SettingRow
                key={row.route}
                label={t(row.title)}
                divider={at < rows.length - 1}
                onPress={() => open(row)}
              />
            ))}
          </Card>
        ))}
        <Touchable onPress={() => void press('leave', leave)} style={styles.out}>
          <Text size="xs" color="dark">
            {t('login_out')}
          </Text>
        </Touchable>
      </ScrollView>
    </View>
  );
}
