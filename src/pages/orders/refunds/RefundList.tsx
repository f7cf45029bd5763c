import { useCallback } from 'react';
import { StyleSheet, View } from 'react-native';
import { GoodsPicture } from '@/components/blocks/GoodsPicture';
import { Money, moneyText } from '@/components/figures';
import { FilteredList } from '@/components/lists/FilteredList';
import type { ListFilter, RecordList } from '@/components/lists/list';
import type { Ticks } from '@/components/lists/ticks';
import { useListFilter } from '@/components/lists/filter';
import type { Choice } from '@/components/kind';
import { chooseVisibleStore } from '@/components/pickers/choose';
import { usePress } from '@/components/calls';
import { num } from '@/core/numbers';
import { choose, useAppNavigation } from '@/core/navigation';
import { getScopeType } from '@/core/rights/permission';
import { store } from '@/core/store';
import { t } from '@/core/texts';
import { Text } from '@/kit';
import { Glyph } from '@/kit/base/Glyph';
import { Mark } from '@/kit/base/Mark';
import { Press } from '@/kit/base/Press';
import { disable_color, divider_color } from '@/kit/constants';
import { scaleSize } from '@/kit/units';
import { getOrderAfterSaleList, type RefundLine, type RefundRequest } from './afterSaleApi';
import { askAgreeing } from './AgreeSheet';
import { variantOf } from '../cards';
import { GoodsState } from '../OrderCard';
import { decide, type Item, keyOf, moneyOf } from './refunds';

interface RefundFilter extends ListFilter {
  by: string;
  state: string;
  location?: Choice;
}
const requests: RecordList<RefundRequest, RefundFilter> = {
  title: 'refund_approval',
  start: { text: '', by: 'concat_phone', state: 'ALL' },
  id: ({ order_after_sale_id: id }) => id,
  find: ({ text: typed, by, state, location, offset, limit }) =>
    getOrderAfterSaleList({
      offset,
      limit,
      fulfillment_status: state === 'ALL' ? undefined : state,
      location_id: getScopeType() === 'BRANCH' ? store.getState().user.location_id : location?.id,
      ...(typed && { [by]: typed }),
    }),
  search: {
    key: 'by',
    ways: [
      ['search_customer_phone', 'concat_phone'],
      ['search_order_number', 'sale_order_no'],
      ['search_refund_number', 'after_sale_order_no'],
    ],
  },
  groups: () => [
    {
      kind: 'one',
      label: 'status_ship',
      key: 'state',
      none: 'ALL',
      options: [
        ['all', 'ALL'],
        ['unshipped', 'PENDING'],
        ['shipped', 'SHIPPED'],
        ['partial_delivery', 'PARTIAL_DELIVERY'],
        ['ready', 'READY'],
        ['received', 'RECEIVED'],
      ],
    },
    {
      kind: 'choose',
      label: 'location',
      key: 'location',
      when: () => getScopeType() !== 'BRANCH',
      text: (chosen) => chosen?.name,
      open: chooseVisibleStore,
    },
  ],
  nothing: 'no_refunds',
};

/** Refunds that wait for a decision: one by one, or several with one. */
export function RefundList({ wish }: { wish?: string }) {
  const [filter, setFilter] = useListFilter(requests.start, wish);
  const { navigate } = useAppNavigation();
  const open = useCallback(
    ({ request: { order_after_sale_id: id }, line }: Item) =>
      navigate('orderAfterSaleDetail', { id, num: line?.order_after_sale_detail_num }),
    [navigate],
  );
  const card = useCallback(
    (request: RefundRequest, ticks?: Ticks<Item>) => <RequestCard request={request} ticks={ticks} onOpen={open} />,
    [open],
  );
  const [press] = usePress<'agree' | 'refuse'>();
  const agree = async (items: readonly Item[], done: () => void) => {
    const terms = await askAgreeing(items);
    if (terms && (await decide(items, { agree: true, terms })) !== 'busy') done();
  };
  const refuse = async (items: readonly Item[], done: () => void) => {
    const memo = await choose(
      'memoPage',
      {
        title: t('refuse_refund'),
        sideTitle: t('refuse_reason'),
        note: t('refunds_chosen', { count: items.length, money: moneyText(moneyOf(items)) }),
        placeholder: t('enter_refuse_refund_reason'),
        isRequired: true,
        buttonText: t('refuse_refund'),
      },
      'onConfirm',
    );
    if (memo && (await decide(items, { agree: false, memo })) !== 'busy') done();
  };
  return (
    <FilteredList
      list={requests}
      filter={filter}
      onFilter={setFilter}
      row={card}
      several={{
        label: 'batch',
        ids: idsOf,
        buttons: (chosen, done) => [
          { text: t('refuse_refund'), kind: 'danger', onPress: () => void press('refuse', () => refuse(chosen, done)) },
          { text: t('agree_refund'), onPress: () => void press('agree', () => agree(chosen, done)) },
        ],
      }}
    />
  );
}

/** Its goods and its freight. */
const itemsOf = (request: RefundRequest): readonly (Item & { line?: RefundLine })[] => [
  ...request.detail_list.map((line) => ({ request, line })),
  ...(num(request.deliver_fee).isZero() ? [] : [{ request }]),
];
const idsOf = (request: RefundRequest): string[] => itemsOf(request).map(keyOf);

interface CardProps {
  request: RefundRequest;
  ticks?: Ticks<Item>;
  onOpen: (item: Item) => void;
}
function RequestCard({ request, ticks, onOpen }: CardProps) {
  const { order_no, detail_list: lines, deliver_fee } = request;
  return (
    <View style={look.card}>
      <View style={look.head}>
        <Text size="xxs" color="light_gray">
          {order_no}
        </Text>
        <GoodsState status={lines[0]?.fulfillment_status} way={lines[0]?.fulfillment_type} />
      </View>
      {itemsOf(request).map((item) => {
        const id = keyOf(item);
        const { line } = item;
        const name = line?.product_title ?? t('freight');
        return (
          <Press
            key={id}
            role={ticks ? 'checkbox' : 'button'}
            aria-checked={ticks?.has(id)}
            aria-label={`${order_no} ${name}`}
            style={look.item}
            onPress={() => (ticks ? ticks.turn(id, item) : onOpen(item))}
          >
            {ticks && <Mark shape="square" checked={ticks.has(id)} />}
            {line ? (
              <GoodsPicture image={{ src: line.product_variant_image?.webp_src ?? line.product_variant_image?.src }} />
            ) : (
              <FeePicture />
            )}
            <View style={{ flex: 1 }}>
              <Text numberOfLines={2} size="sm" color="dark">
                {name}
              </Text>
              {line && variantOf(line) !== '' && (
                <Text numberOfLines={1} size="xxs" color="light_gray">
                  {variantOf(line)}
                </Text>
              )}
            </View>
            <Money size="sm" fontWeight="700">
              {moneyText(line ? line.order_detail_real_money : deliver_fee)}
            </Money>
          </Press>
        );
      })}
    </View>
  );
}
export const FeePicture = () => (
  <View aria-hidden style={look.fee}>
    <Glyph name="truck" size={26} color={disable_color} />
  </View>
);

const look = StyleSheet.create({
  card: {
    marginTop: scaleSize(10),
    marginHorizontal: scaleSize(10),
    paddingTop: scaleSize(12),
    paddingBottom: scaleSize(6),
    paddingHorizontal: scaleSize(15),
    borderRadius: scaleSize(10),
    backgroundColor: '#fff',
  },
  head: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
    paddingBottom: scaleSize(8),
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: divider_color,
  },
  item: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: scaleSize(8) },
  fee: {
    width: scaleSize(60),
    height: scaleSize(60),
    borderRadius: scaleSize(5),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#F5F6F8',
  },
});
