import { useState } from 'react';
import { FilterButtonsPanel, FilterContainer, FilterDays } from '@/components/filters';
import { FieldRow, FieldText } from '@/components/forms';
import { checkSelectTimeOverLimit } from '@/core/dates/queryRight';
import { Modal } from '@/core/overlay';
import { useAppInfo } from '@/core/store';
import { t } from '@/core/texts';
import { useUser } from '@/core/user';
import type { Filter, Listed, Options } from './kind';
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
  return (
    <FilterContainer onConfirm={confirm} onCancel={() => setWish({ ...anything, text: given.text })}>
      {states.length > 0 && (
        <FilterButtonsPanel
          title={t('order_state')}
          isSingle
          forbidCancelSelect
          isExpand={false}
          options={shown(states)}
          selectedValues={[wish.state]}
          onChange={([chosen]) => set({ state: chosen?.value ?? '' })}
        />
      )}
      <FilterButtonsPanel
        title={t('date_type')}
        isSingle
        isExpand={false}
        options={shown(list.dateTypes)}
        selectedValues={[wish.dateType]}
        onChange={([chosen]) => set({ dateType: chosen?.value ?? '' })}
      />
      <FilterDays from={wish.from} to={wish.to} onChange={dated} />
      {list.filters.map((filter) => (
        <Own key={filter.field} filter={filter} wish={wish} set={set} />
      ))}
    </FilterContainer>
  );
}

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
