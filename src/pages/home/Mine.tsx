import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import { useAppInfo } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import { confirm } from '@/components/dialogs';
import { color, style } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';
import { Ground } from './Ground';
import { signOut } from './signOut';

const look = StyleSheet.create({
  who: {
    height: scaleSize(150),
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: scaleSize(25),
  },
  photo: {
    width: scaleSize(50),
    height: scaleSize(50),
    borderRadius: scaleSize(25),
    backgroundColor: '#fff',
    alignItems: 'center',
    justifyContent: 'center',
  },
  initial: { fontSize: scaleFont(20), fontWeight: '500', color: color.primary },
  name: { fontSize: scaleFont(18), fontWeight: '500', color: '#fff' },
  small: { fontSize: scaleFont(12), color: '#fff', marginTop: 2 },
  card: {
    marginHorizontal: scaleSize(10),
    marginBottom: scaleSize(10),
    paddingHorizontal: scaleSize(15),
    borderRadius: scaleSize(10),
    backgroundColor: '#fff',
  },
  row: { minHeight: scaleSize(50), flexDirection: 'row', alignItems: 'center' },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderColor: color.line },
  out: { alignItems: 'center', justifyContent: 'center' },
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
    { title: '设置', route: 'setting' },
  ],
  [
    { title: '网络检测', route: 'netCheck' },
    { title: '关于', route: 'about' },
  ],
];

/** Who is signed in, and what belongs to that person alone. */
export function Mine() {
  const { openByName } = useAppNavigation();
  const user = useAppInfo((state) => state.user);
  const name = user.staff_name ?? user.userDetails?.full_name ?? '';
  const open = ({ route, parameters }: Row) => openByName(route, parameters) || Toast.info(t('feature_not_open'));
  const leave = async () => {
    if (await confirm([t('sign_out_question')], t('login_out'))) signOut();
  };
  return (
    <View style={{ flex: 1 }}>
      <Ground />
      <ScrollView>
        <View style={look.who}>
          <View style={look.photo} aria-hidden>
            <Text style={look.initial}>{(user.merchant?.name ?? name).slice(0, 1)}</Text>
          </View>
          <View style={{ flex: 1 }}>
            <Text numberOfLines={1} style={look.name}>
              {name}
            </Text>
            <Text numberOfLines={1} style={look.small}>
              {[user.merchant?.name, user.branch?.name].filter(Boolean).join(' · ')}
            </Text>
          </View>
        </View>
        {groups.map((rows) => (
          <View key={rows[0]?.route} style={look.card}>
            {rows.map((row, at) => (
              <Pressable
                key={row.route}
                role="button"
                onPress={() => open(row)}
                style={({ pressed }) => [look.row, at > 0 && look.line, pressed && { opacity: 0.65 }]}
              >
                <Text style={[style.text, { flex: 1 }]}>{t(row.title)}</Text>
                <Text style={{ color: color.off }}>›</Text>
              </Pressable>
            ))}
          </View>
        ))}
        <Pressable
          role="button"
          onPress={leave}
          style={({ pressed }) => [look.card, look.row, look.out, pressed && { opacity: 0.65 }]}
        >
          <Text style={style.text}>{t('login_out')}</Text>
        </Pressable>
      </ScrollView>
    </View>
  );
}
