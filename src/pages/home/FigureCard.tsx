import { useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { getCustomHomeNewData, type HomeFigure } from '@/core/api/home';
import { type AppDataSet, getNewAppData } from '@/core/api/reports';
import { useAppNavigation } from '@/core/navigation';
import { Modal, Toast } from '@/core/overlay';
import { getScopeType } from '@/core/permission';
import { store, useAppInfo } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import { Button, color, style } from '@/kit/parts';
import { scaleFont, scaleSize } from '@/kit/units';
import { Card } from './Card';
import { changeOf, FIGURES, type HomeDay, showNum } from './figures';
import { homeScope } from './homeLoads';
import { EditMark, QuestionMark } from './marks';
import { tablesRoute } from './menu';
import { type Asked, useAnswer } from './useAnswer';

const look = StyleSheet.create({
  slide: { flexDirection: 'row', padding: 2, borderRadius: 99, backgroundColor: color.page },
  day: { height: scaleSize(26), paddingHorizontal: scaleSize(12), borderRadius: 99, justifyContent: 'center' },
  chosen: { backgroundColor: color.primary },
  dayText: { fontSize: scaleFont(12), color: color.dark },
  chosenText: { color: '#fff', fontWeight: '500' },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', rowGap: scaleSize(18) },
  tile: { width: '33.33%', minHeight: 44, paddingRight: 4 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  label: { fontSize: scaleFont(14), color: color.grey, flexShrink: 1 },
  value: { fontSize: scaleFont(18), fontWeight: '500', color: color.dark, fontVariant: ['tabular-nums'] },
  change: { fontSize: scaleFont(12), color: color.tip, fontVariant: ['tabular-nums'] },
  groups: { flexDirection: 'row', gap: 8, marginBottom: scaleSize(10) },
  group: { height: scaleSize(26), paddingHorizontal: scaleSize(12), borderRadius: 99, justifyContent: 'center' },
});
const changes = { rise: '#21A873', fall: '#FF0101', none: '#333333' };
/** The server knows the two days by these dates, whatever the day. */
const days: Readonly<Record<HomeDay, string>> = { today: '2022-10-27', yesterday: '2022-10-26' };

function FigureTile({ figure, day, yearOnYear }: { figure: HomeFigure; day: HomeDay; yearOnYear: boolean }) {
  const { openByName } = useAppNavigation();
  const { user } = useAppInfo((state) => ({ user: state.user }));
  const { label, tip, route } = FIGURES[figure.data_overview_field] ?? {};
  const change = changeOf(figure);
  const open = () => {
    if (!route) return void Toast.fail(t('暂不支持跳转'));
    const target =
      route === 'realTimeTableStatistics'
        ? tablesRoute({
            scope: getScopeType(),
            chain: user.merchant_chain_enable,
            region: Boolean(user.branch?.parent_id),
          })
        : route;
    if (!openByName(target, { dateType: day })) Toast.info(t('feature_not_open'));
  };
  const name = label ? t(label) : '';
  return (
    <View style={look.tile}>
      <View style={look.head}>
        <Text numberOfLines={1} style={look.label} onPress={open}>
          {name}
        </Text>
        {tip && (
          <Pressable role="button" aria-label={`${name}?`} hitSlop={10} onPress={() => Modal.alert(name, t(tip))}>
            <QuestionMark colour={color.off} />
          </Pressable>
        )}
      </View>
      <Pressable role="button" aria-label={`${name} ${showNum(figure, day)}`} onPress={open}>
        <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} style={look.value}>
          {showNum(figure, day)}
        </Text>
        <Text style={look.change}>
          {t(yearOnYear ? 'm_on_m' : 'cycle_percent')}{' '}
          <Text style={{ color: changes[change.direction] }}>{change.text}</Text>
        </Text>
      </Pressable>
    </View>
  );
}

const Switch = ({ day, onChange }: { day: HomeDay; onChange: (day: HomeDay) => void }) => (
  <View role="tablist" style={look.slide}>
    {(['today', 'yesterday'] as const).map((one) => (
      <Pressable
        key={one}
        role="tab"
        aria-selected={one === day}
        hitSlop={{ top: 9, bottom: 9 }}
        onPress={() => onChange(one)}
        style={[look.day, one === day && look.chosen]}
      >
        <Text style={[look.dayText, one === day && look.chosenText]}>{t(one)}</Text>
      </Pressable>
    ))}
  </View>
);

/** The figures of a day, asked for when the day is looked at. */
function useFigures(day: HomeDay, wanted: boolean, dateType: string | undefined, round: number): Asked<HomeFigure[]> {
  const { refreshHome, branchs } = useAppInfo(({ system, home }) => ({
    refreshHome: system.refreshHome,
    branchs: home.homeBranchs.branchs,
  }));
  const ask = () =>
    getCustomHomeNewData({
      customer_date: day,
      staff_id: store.getState().user.staff?.staff_id,
      date_min: `${days[day]} 00:00:00`,
      date_max: `${days[day]} 23:59:59`,
      query_type_date: dateType,
      ...homeScope(),
      ...(branchs?.length && { location_id_list: branchs.map(({ id }) => id) }),
    });
  const title = day === 'today' ? '查询首页今天数据异常' : '查询首页昨天数据异常';
  return useAnswer(wanted && dateType ? ask : undefined, title, [dateType, refreshHome, round, branchs]);
}

/** The figures that somebody has chosen, of today or yesterday. */
export function FigureCard({ dateType, round }: { dateType: Asked<string>; round: number }) {
  const { navigate } = useAppNavigation();
  const [day, setDay] = useState<HomeDay>('today');
  const [both, setBoth] = useState(false);
  const [group, setGroup] = useState<TextKey>();
  const refreshHome = useAppInfo(({ system }) => system.refreshHome);
  const staff_id = store.getState().user.staff?.staff_id ?? '';
  const choice = useAnswer<AppDataSet>(() => getNewAppData({ staff_id }), '查询自定义数据异常', [refreshHome]).data;
  const today = useFigures('today', true, dateType.data, round);
  const yesterday = useFigures('yesterday', both, dateType.data, round);
  const figures = day === 'today' ? today : yesterday;
  const change = (next: HomeDay) => {
    setDay(next);
    setBoth(true);
  };
  const all = figures.data ?? [];
  const groups = [...new Set(all.flatMap(({ data_overview_field: code }) => FIGURES[code]?.group ?? []))];
  const split = groups.length > 1 && (choice?.app_home_data_show_type ?? 'SWITCH_BY_CATEGORY') === 'SWITCH_BY_CATEGORY';
  const open = group && groups.includes(group) ? group : groups[0];
  const shown = split ? all.filter(({ data_overview_field: code }) => FIGURES[code]?.group === open) : all;
  const failed = dateType.phase === 'failed' || figures.phase === 'failed';
  return (
    <Card
      title={t('数据概览')}
      right={
        <>
          <Pressable role="button" aria-label={t('custom_data')} hitSlop={13} onPress={() => navigate('customData')}>
            <EditMark colour={color.tip} />
          </Pressable>
          <Switch day={day} onChange={change} />
        </>
      }
    >
      {split && (
        <View role="tablist" style={look.groups}>
          {groups.map((one) => (
            <Pressable
              key={one}
              role="tab"
              aria-selected={one === open}
              hitSlop={{ top: 9, bottom: 9 }}
              onPress={() => setGroup(one)}
              style={[look.group, { backgroundColor: one === open ? '#EDF3FE' : color.page }]}
            >
              <Text style={[look.dayText, one === open && { color: color.primary }]}>{t(one)}</Text>
            </Pressable>
          ))}
        </View>
      )}
      {shown.length > 0 ? (
        <View style={look.tiles}>
          {shown.map((figure) => (
            <FigureTile
              key={figure.data_overview_field}
              figure={figure}
              day={day}
              yearOnYear={all[0]?.sales_trend_compare_type === 'YEAR_ON_YEAR'}
            />
          ))}
        </View>
      ) : failed ? (
        <Failed again={dateType.phase === 'failed' ? dateType.again : figures.again} />
      ) : figures.phase === 'ready' ? (
        <Text style={style.small}>{t('home_figures_empty')}</Text>
      ) : (
        <ActivityIndicator aria-label={t('loading')} style={{ height: 80 }} />
      )}
    </Card>
  );
}
/** A card that could not be filled; the rest of the page stands. */
export const Failed = ({ again }: { again: () => void }) => (
  <View style={{ alignItems: 'center', gap: 10, paddingVertical: 10 }}>
    <Text style={style.small}>{t('loading_fail')}</Text>
    <Button title={t('retry')} onPress={again} />
  </View>
);
