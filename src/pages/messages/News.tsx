import { useEffect } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { Button, color, Loading, Page, style } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';
import type { NoticeSummary } from './api';
import { logView } from './log';
import { ENewsType, previewOf } from './notices';
import { readSummary, useSummary } from './summary';
import { TypePicture } from './TypePicture';

const look = StyleSheet.create({
  row: {
    flexDirection: 'row',
    gap: 12,
    paddingHorizontal: scaleSize(15),
    paddingVertical: scaleSize(12),
    backgroundColor: '#fff',
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: color.line,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, fontSize: scaleFont(15), fontWeight: '500', color: color.dark },
  preview: { fontSize: scaleFont(14), color: color.grey, marginTop: 2 },
  badge: {
    position: 'absolute',
    top: -5,
    right: -7,
    minWidth: 18,
    height: 18,
    paddingHorizontal: 5,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.error,
  },
  count: { color: '#fff', fontSize: scaleFont(10), fontWeight: '500' },
});
const Row = ({ row, onPress }: { row: NoticeSummary; onPress: () => void }) => {
  const [first] = row.notice_list;
  const name = ENewsType[row.notice_type];
  return (
    <Pressable role="button" onPress={onPress} style={({ pressed }) => [look.row, pressed && { opacity: 0.65 }]}>
      <View>
        <TypePicture type={row.notice_type} />
        {row.unread_count > 0 && (
          <View style={look.badge}>
            <Text style={look.count}>{row.unread_count > 99 ? '99+' : row.unread_count}</Text>
          </View>
        )}
      </View>
      <View style={{ flex: 1 }}>
        <View style={look.head}>
          <Text style={look.name}>{name ? t(name) : ''}</Text>
          <Text style={style.small}>{first?.created_at}</Text>
        </View>
        <Text numberOfLines={1} style={look.preview}>
          {previewOf(first?.content)}
        </Text>
      </View>
    </Pressable>
  );
};

/** A row for each kind of notice, with the newest one and how many wait. */
export function News() {
  const { navigate } = useAppNavigation();
  const { rows, phase } = useSummary();
  useEffect(() => {
    const begun = Date.now();
    void readSummary().then(() => logView(t('消息中心'), begun));
  }, []);
  const again = () => void readSummary();
  return (
    <Page title={t('消息中心')}>
      {rows.length > 0 ? (
        <ScrollView>
          {rows.map((row) => (
            <Row
              key={row.notice_type}
              row={row}
              onPress={() => navigate('systemNotification', { newsType: row.notice_type })}
            />
          ))}
        </ScrollView>
      ) : phase === 'loading' ? (
        <Loading />
      ) : (
        <View style={style.middle}>
          <Text style={style.text}>{t(phase === 'failed' ? 'loading_fail' : 'no_data_news')}</Text>
          {phase === 'failed' && <Button title={t('retry')} onPress={again} />}
        </View>
      )}
    </Page>
  );
}
