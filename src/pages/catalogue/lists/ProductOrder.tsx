// The order of the products within a category. Each move is saved at once.
import { useCallback, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Blank, Failed } from '@/components/blocks/Blank';
import { useCall } from '@/components/calls';
import { TitledPage } from '@/components/layout/TitledPage';
import { HandSorted } from '@/components/lists/HandSorted';
import { eachOnce } from '@/components/lists/paged';
import { usePaged } from '@/components/lists/usePaged';
import { LoadedColumn } from '@/components/pickers/CategoryColumn';
import { moveBottom, moveTop, productRearrangement, type ProductRow } from '@/components/products/api';
import { findProducts, productColumn } from '@/components/products/find';
import { ProductLine } from '@/components/products/ProductLine';
import { EProductSortType, ProductSortTypeChinese } from '@/core/codes/productKinds';
import { toviLog } from '@/core/journal/report';
import { systemLog } from '@/core/journal/systemLog';
import { useAppNavigation } from '@/core/navigation';
import { Toast } from '@/core/overlay';
import type { ApiResult } from '@/core/server/http';
import { t } from '@/core/texts';
import { PreLoading } from '@/kit';
import { primary_color, white_color } from '@/kit/constants';
import { type Range, soldBy } from './kinds';

const idOf = ({ id }: ProductRow) => id;
const nameOf = ({ title }: ProductRow) => title;
const draw = (product: ProductRow, buttons: React.ReactElement) => (
  <ProductLine narrow product={product} end={buttons} />
);

interface OrderProps {
  range: Range;
  store?: string;
  category: string;
}
function Order({ range, store, category }: OrderProps) {
  const list = usePaged(category, 20, (page) => findProducts(soldBy(range, store), { category, ...page }));
  const { rows: read, phase, why } = list.state;
  // The new order is seen at once. It holds until the rows are read again, and goes when it is refused.
  const [moved, setMoved] = useState<{ over: readonly ProductRow[]; rows: readonly ProductRow[] }>();
  const rows = moved?.over === read ? moved.rows : eachOnce(read, idOf);
  const [run, busy] = useCall();
  const { again } = list;
  const put = useCallback(
    async (next: readonly ProductRow[], row: ProductRow, how: string, call: () => Promise<ApiResult<boolean>>) => {
      const startOperateConsumeTime = Date.now();
      setMoved({ over: read, rows: next });
      let done = false;
      await run(call, {
        done({ data }) {
          done = data;
          if (!data) return void Toast.fail(t('request_fail'));
          const operate_content = range.moved(row.title) + how;
          systemLog({
            data: { operate_cmd: t('edit'), operate_content, operate_func: t(range.title) },
            startOperateConsumeTime,
          });
          toviLog(operate_content);
        },
        title: t('product_sort_expection'),
      });
      if (!done) setMoved(undefined);
      again();
    },
    [read, run, again, range],
  );
  const sort = useCallback(
    (rule: (now: readonly ProductRow[]) => readonly ProductRow[], row?: ProductRow) => {
      const next = rule(rows);
      if (!row) return;
      void put(next, row, t('drag_sort'), () =>
        productRearrangement({ product_type_id: category, product_id_list: next.map(idOf) }),
      );
    },
    [rows, put, category],
  );
  const toEdge = useCallback(
    (row: ProductRow, top: boolean) => {
      const rest = rows.filter((one) => one !== row);
      const how = t(ProductSortTypeChinese(top ? EProductSortType.MOVE_TOP : EProductSortType.MOVE_BOTTOM));
      void put(top ? [row, ...rest] : [...rest, row], row, how, () =>
        (top ? moveTop : moveBottom)({ product_type_id: category, product_id: row.id }),
      );
    },
    [rows, put, category],
  );
  if (!rows.length && phase === 'loading') return <PreLoading loading tip={t('loading_data')} />;
  if (!rows.length && phase === 'failed') return <Failed why={why} onRetry={list.refresh} />;
  if (!rows.length) return <Blank title={t('product_list_empty')} />;
  return (
    <HandSorted
      rows={rows}
      id={idOf}
      name={nameOf}
      draw={draw}
      onSort={sort}
      onEdge={toEdge}
      off={busy}
      onEnd={busy || phase !== 'idle' ? undefined : list.more}
      foot={phase === 'more' ? <ActivityIndicator color={primary_color} style={look.foot} /> : undefined}
    />
  );
}

interface Sorting {
  /** With which the page begins; absent: the first one. */
  category?: string;
  /** A store's own products are sorted. */
  location_id?: string;
}
export const productOrder = (chain: Range, ofStore: Range) =>
  function ProductOrder({ category = '', location_id: store }: Sorting) {
    const { goBack, setParams } = useAppNavigation();
    const [chosen, choose] = useState(category);
    const range = store ? ofStore : chain;
    return (
      <TitledPage title={t(range.sorting.title)} onBack={goBack}>
        <View style={look.body}>
          <LoadedColumn
            load={() => productColumn(store ? { belong_location_id: store } : undefined)}
            chosen={chosen}
            onChoose={({ id }) => {
              choose(id);
              setParams({ category: id });
            }}
          />
          <View style={look.rows}>
            {chosen !== '' && <Order key={chosen} range={range} store={store} category={chosen} />}
          </View>
        </View>
      </TitledPage>
    );
  };
const look = StyleSheet.create({
  body: { flex: 1, flexDirection: 'row' },
  rows: { flex: 1, backgroundColor: white_color },
  foot: { height: 60 },
});
