import { useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { FilterButtonsPanel, FilterContainer } from '@/components/filters';
import { FieldRow, FieldText } from '@/components/forms';
import { chooseDay } from '@/components/pickers/choose';
import { checkSelectTimeOverLimit } from '@/core/dates/queryRight';
import { type EDateRange, presetDateRangeOptions } from '@/core/options';
import { Modal } from '@/core/overlay';
import { useAppInfo } from '@/core/store';
import { t, type TextKey } from '@/core/texts';
import { useUser } from '@/core/user';
import { color } from '@/kit/parts';
import { scaleSize } from '@/kit/units';
import { getDateRange } from './dateRange';
import type { Filter, Listed, Options } from './kind';
import { text } from './parts';
import { anything, type Wish } from './wish';

const STATES: Options = [
  ['all_in', ''],
  ['waiting_audit', 'STATE_INIT'],
  ['audited', 'STATE_AUDIT'],
  ['canceled', 'STATE_CANCEL'],
];
const shown = (options: Options) => options.map(([label, value]) => ({ label: t(label), value }));

/** Narrows the list of a kind: state, dates, and the kind's own filters. Nothing changes before "confirm". */
export function FilterPanel({
  list,
  states = STATES,
  wish: given,
  onConfirm,
}: {
  list: Pick<Listed<never>['list'], 'dateTypes' | 'filters'>;
  states?: Options;
  wish: Wish;
  onConfirm(wish: Wish): void;
}) {
  const [wish, setWish] = useState(given);
  const right = useAppInfo(({ staffAdditionalsPermission }) => staffAdditionalsPermission);
  const set = (change: Partial<Wish>) => setWish((now) => ({ ...now, ...change }));
  const confirm = () => {
    const { from, to } = wish;
    const { result, msg } = checkSelectTimeOverLimit(
      { beginTime: from && `${from} 00:00:00`, endTime: to && `${to} 23:59:59` },
      right,
    );
    if (result) onConfirm(wish);
    else Modal.alert(t('operate_tips'), msg, [{ text: t('confirm') }]);
  };
  // A date without its kind says nothing: the first kind stands for it.
  const dated = (from: string, to: string) => set({ from, to, dateType: wish.dateType || list.dateTypes[0]?.[1] });
  const preset = presetDateRangeOptions.find(({ value }) => {
    const range = getDateRange(value);
    return range.dateMin === wish.from && range.dateMax === wish.to;
  });
  const day = async (label: TextKey, edge: 'from' | 'to') => {
    const chosen = await chooseDay({ title: t(label), selected: wish[edge] });
    if (!chosen) return;
    const other = edge === 'from' ? wish.to : wish.from;
    const [from = '', to = ''] = [chosen, other || chosen].toSorted();
    dated(from, to);
  };
  return (
    <FilterContainer onConfirm={confirm} onCancel={() => setWish({ ...anything, text: given.text })}>
      <FilterButtonsPanel
        title={t('order_state')}
        isSingle
        forbidCancelSelect
        isExpand={false}
        options={shown(states)}
        selectedValues={[wish.state]}
        onChange={([chosen]) => set({ state: chosen?.value ?? '' })}
      />
      <FilterButtonsPanel
        title={t('date_type')}
        isSingle
        isExpand={false}
        options={shown(list.dateTypes)}
        selectedValues={[wish.dateType]}
        onChange={([chosen]) => set({ dateType: chosen?.value ?? '' })}
      />
      <FilterButtonsPanel
        title={t('date_range')}
        isSingle
        isExpand={false}
        options={presetDateRangeOptions.map(({ label, value }) => ({ label: t(label), value }))}
        selectedValues={preset ? [preset.value] : []}
        onChange={([chosen]: { value: EDateRange }[]) => {
          const { dateMin, dateMax } = chosen ? getDateRange(chosen.value) : { dateMin: '', dateMax: '' };
          dated(dateMin, dateMax);
        }}
      />
      <View style={look.range}>
        <Day label={t('start_date')} value={wish.from} onPress={() => void day('start_date', 'from')} />
        <Text style={[text.xs, text.label]}>{t('date_to')}</Text>
        <Day label={t('end_date')} value={wish.to} onPress={() => void day('end_date', 'to')} />
      </View>
      {list.filters.map((filter) => (
        <Own key={filter.field} filter={filter} wish={wish} set={set} />
      ))}
    </FilterContainer>
  );
}

const Day = ({ label, value, onPress }: { label: string; value: string; onPress(): void }) => (
  <Pressable role="button" aria-label={`${label} ${value}`} hitSlop={4} onPress={onPress} style={look.day}>
    <Text style={[text.xs, text.figure, !value && { color: color.tip }]}>{value || label}</Text>
  </Pressable>
);

/** A filter of the kind's own: buttons, or a row that opens a choice. */
function Own({ filter, wish, set }: { filter: Filter; wish: Wish; set(change: Partial<Wish>): void }) {
  const user = useUser();
  const chosen = wish.picked[filter.field] ?? [];
  if ('options' in filter) {
    const names = new Map(filter.options.map(([label, value]) => [value, t(label)]));
    return (
      <FilterButtonsPanel
        title={t(filter.label)}
        options={shown(filter.options)}
        selectedValues={chosen.map(({ id }) => id)}
        onChange={(now) =>
          set({
            picked: {
              ...wish.picked,
              [filter.field]: now.map(({ value }) => ({ id: value, name: names.get(value) ?? '' })),
            },
          })
        }
      />
    );
  }
  const choose = async () => {
    const picked = await filter.choose(wish.picked, user);
    if (picked) set({ picked: { ...wish.picked, ...picked } });
  };
  const [first] = chosen;
  return (
    <FieldRow label={t(filter.label)} onPress={() => void choose()} arrow>
      <FieldText
        text={first && (chosen.length > 1 ? t('first_of', { name: first.name, count: chosen.length }) : first.name)}
        hint={t('please_select')}
        lines={1}
      />
    </FieldRow>
  );
}

const look = StyleSheet.create({
  range: { flexDirection: 'row', alignItems: 'center', gap: scaleSize(10), marginBottom: scaleSize(18) },
  day: {
    flex: 1,
    height: scaleSize(36),
    borderWidth: 1,
    borderColor: '#DDE1E8',
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
  },
});
