import type { Card, Each, Row } from '@/components/forms/kind';
import { hasOpteratePermission, ICode, ICodeKey } from '@/core/rights/permission';
import { t, type TextKey } from '@/core/texts';
import { isAbove, levelName, priceKind, type PriceList, withPrice, withPriceKind, wrongPrice } from '../prices';
import type { AdjustPriceKind } from '../product';
import { onlyVariant } from '../saved';
import { wrongLevelPrice, wrongSalePrice } from '../variants';
import { type Entry, hasOptions } from './entry';
import type { Ware } from './wares';

const MOST = '999999.99';
const hasOne = (now: Entry) => !hasOptions(now);
const KINDS = [
  ['appoint_price', 'APPOINT_PRICE'],
  ['discount_money', 'DEDUCTION_PRICE'],
  ['reduce_price', 'REDUCE_PRICE'],
] as const;
/** How a whole list is read, then a row for each entry. Prices of variants stand with the variants. */
const priceRows = (list: PriceList, title: TextKey, isShown: (now: Entry, at: number) => boolean) => {
  const kindOf = ({ only }: Entry) => priceKind(only[list]);
  const kind: Row<Entry> = {
    label: 'discount_method',
    kind: 'options',
    options: KINDS,
    ask: ({ only }) => (only[list].some(({ price }) => price) ? t('price_kind_clears') : undefined),
    show: kindOf,
    enter: (now: Entry, one: string) => ({ ...now, only: withPriceKind(now.only, list, one as AdjustPriceKind) }),
  };
  const prices: Each<Entry, Row<Entry>> = {
    count: ({ only }) => only[list].length,
    make: (at) => ({
      label({ only }) {
        const level = only.level_list[at];
        const card = only.right_card_list[at];
        return list === 'level_list'
          ? levelName(level?.level_num ?? at + 1)
          : card?.right_card_name || card?.right_card_title || t(title);
      },
      kind: 'number',
      decimals: 2,
      max: (now) => (kindOf(now) === 'DEDUCTION_PRICE' ? undefined : MOST),
      unit: (now) => t(kindOf(now) === 'DEDUCTION_PRICE' ? 'tenths' : 'yuan'),
      when: (now) => isShown(now, at),
      show: ({ only }) => only[list][at]?.price ?? '',
      enter: (now: Entry, price: string) => ({ ...now, only: withPrice(now.only, list, at, price) }),
      check(now) {
        const entry = now.only[list][at];
        const level = now.only.level_list[at];
        const beside = list === 'level_list' && level ? wrongLevelPrice(level, onlyVariant(now)) : undefined;
        return (entry && wrongPrice(entry)) ?? beside;
      },
    }),
  };
  return [kind, prices];
};

const priceCard = ({ code }: Ware): Card<Entry> => ({
  title: 'fixed_price',
  rows: [
    {
      label: 'sales_price',
      kind: 'number',
      decimals: 2,
      max: MOST,
      unit: 'yuan',
      at: 'only.price',
      required: true,
      when: hasOne,
      check: (now) => wrongSalePrice(onlyVariant(now)),
    },
    {
      label: 'cost_price',
      kind: 'number',
      decimals: 2,
      max: MOST,
      unit: 'yuan',
      at: 'cost_price',
      when: () => hasOpteratePermission(ICodeKey[code], ICode.QUERY_COST),
    },
    { label: 'origin_price', kind: 'number', decimals: 2, max: MOST, unit: 'yuan', at: 'compare_at_price' },
    {
      label: 'min_price_location',
      kind: 'number',
      decimals: 2,
      max: MOST,
      unit: 'yuan',
      at: 'location_price_min',
      check: ({ location_price_min: least = '', location_price_max: most }) =>
        isAbove(least, most) ? t('store_price_ends_crossed') : undefined,
    },
    { label: 'max_price_location', kind: 'number', decimals: 2, max: MOST, unit: 'yuan', at: 'location_price_max' },
  ],
});
const hasPrices = ({ only }: Entry, list: PriceList) => only[list].some(({ price }) => price);
/** Member prices stand apart: most products have none. */
const memberCard = (list: PriceList, title: TextKey, isShown: (now: Entry, at: number) => boolean): Card<Entry> => ({
  title,
  when: (now) => hasOne(now) && now.only[list].some((_, at) => isShown(now, at)),
  folded: (now) => !hasPrices(now, list),
  rows: priceRows(list, title, isShown),
});
export const priceCards = (ware: Ware): Card<Entry>[] => [
  priceCard(ware),
  // A kit shows the levels that are in use; the others keep their prices.
  memberCard(
    'level_list',
    'member_price',
    ({ only }, at) => ware.mode === 'NORMAL' || only.level_list[at]?.level_active_is !== false,
  ),
  ...(ware.mode === 'KIT' ? [memberCard('right_card_list', 'benefit_card', () => true)] : []),
];
