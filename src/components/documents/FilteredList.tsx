import { type ReactElement, type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { FilterOverlay, type FilterOverlayRef } from '@/components/filters';
import { PagedList } from '@/components/lists/PagedList';
import { usePaged } from '@/components/lists/usePaged';
import { SearchBox } from '@/components/search/SearchBox';
import type { ApiResult, Query } from '@/core/http';
import { useLater } from '@/core/later';
import { useAppNavigation } from '@/core/navigation';
import { t } from '@/core/texts';
import { useUser } from '@/core/user';
import { scaleSize } from '@/kit/units';
import { TitledPage } from '../layout/TitledPage';
import { FilterPanel } from './FilterPanel';
import type { Doc, Listed, Options } from './kind';
import { IconButton } from './parts';
import { countWishes, type Wish, writeWish } from './wish';

interface Props<R extends Doc> {
  list: Pick<Listed<R>['list'], 'title' | 'search' | 'query' | 'dateTypes' | 'filters'>;
  load(query: Query): Promise<ApiResult<R[]>>;
  /** What the filter offers as states; absent: those that most kinds have. */
  states?: Options;
  wish: Wish;
  onWish(wish: Wish): void;
  /** What is asked for now, as text. */
  onAsked?(wish: string): void;
  /** Stays the same between redraws. */
  row(row: R): ReactElement;
  right?: ReactNode;
  /** Below the rows. */
  foot?(rows: readonly R[], reload: () => void): ReactNode;
}
/** Documents by pages with a search and a filter: lists and choices of any kind. */
export function FilteredList<R extends Doc>(props: Props<R>) {
  const { list, load, states, wish, onWish, onAsked, row, right, foot } = props;
  const { goBack } = useAppNavigation();
  const user = useUser();
  const filter = useRef<FilterOverlayRef>(null);
  const search = useLater(wish.text.trim());
  const asked = writeWish({ ...wish, text: search });
  const rows = usePaged(asked, 20, (page) => load(list.query({ ...wish, text: search, ...page }, user)));
  const tell = useEffectEvent((what: string) => {
    onAsked?.(what);
  });
  useEffect(() => tell(asked), [asked]);
  const chosen = countWishes(wish);
  return (
    <TitledPage
      title={t(list.title)}
      onBack={goBack}
      right={
        <View style={look.right}>
          {right}
          <IconButton
            label={chosen ? t('filter_chosen', { count: chosen }) : t('filter')}
            icon="filter"
            on={chosen > 0}
            onPress={() => filter.current?.toogle()}
          />
        </View>
      }
    >
      <View style={look.strip}>
        <SearchBox text={wish.text} onText={(text) => onWish({ ...wish, text })} hint={t(list.search)} />
      </View>
      <View style={{ flex: 1 }}>
        <PagedList list={rows} keyOf={({ id }) => id ?? ''} row={row} />
      </View>
      {foot?.(rows.state.rows, rows.refresh)}
      <FilterOverlay ref={filter}>
        <FilterPanel
          list={list}
          states={states}
          wish={wish}
          onConfirm={(next) => {
            filter.current?.toogle();
            onWish(next);
          }}
        />
      </FilterOverlay>
    </TitledPage>
  );
}
const look = StyleSheet.create({
  right: { flexDirection: 'row', justifyContent: 'flex-end' },
  strip: {
    paddingHorizontal: scaleSize(15),
    paddingTop: scaleSize(8),
    paddingBottom: scaleSize(10),
    backgroundColor: '#fff',
  },
});
