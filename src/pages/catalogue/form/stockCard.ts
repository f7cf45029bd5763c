import type { Card, Row } from '@/components/forms/kind';
import { choose } from '@/core/navigation';
import { joined, t, type TextKey } from '@/core/texts';
import type { CatalogProductVariant } from '../product';
import { sellingOn, STOCK_POLICIES, withSellingOn } from '../variants';
import { type Entry, hasOptions } from './entry';
import type { Ware } from './wares';

const withOnly = (now: Entry, change: Partial<CatalogProductVariant>): Entry => ({
  ...now,
  only: { ...now.only, ...change },
});
const withStock = (now: Entry, change: Partial<CatalogProductVariant['inventory_item']>): Entry =>
  withOnly(now, { inventory_item: { ...now.only.inventory_item, ...change } });
const isCounted = ({ only }: Entry) => Boolean(only.inventory_item.tracked);
const CHANNELS: Record<(typeof STOCK_POLICIES)[number], TextKey> = {
  inventory_policy: 'micro_store',
  platform_inventory_policy: 'platform_online_store',
  pos_inventory_policy: 'pos',
};

const codes: Row<Entry>[] = [
  { label: 'pin_mult_code', kind: 'switch', at: 'only.multi_bar_code_enabled' },
  {
    label: 'barcode',
    kind: 'choose',
    required: true,
    when: ({ only }) => only.multi_bar_code_enabled,
    show: ({ only }) => joined(only.multi_bar_code.split(',').filter(Boolean)),
    async choose({ only }) {
      const data = only.multi_bar_code.split(',').filter(Boolean);
      const found = await choose('multiBarCode', { data }, 'onConfirm');
      return found && ((now) => withOnly(now, { multi_bar_code: found.join() }));
    },
  },
];
const counting = (store: boolean): Row<Entry>[] => [
  {
    label: 'inventory_management',
    kind: 'options',
    help: 'stock_or_virtual',
    // What documents count can't be uncounted here. Stores have no say in it at all.
    fixed: ({ learnt }) => store || learnt.counted === true,
    options: [
      ['inventory_management', true],
      ['virtual_inventory', false],
    ],
    show: isCounted,
    enter: (now: Entry, tracked: boolean) => withStock(now, { tracked }),
  },
  {
    label: 'initial_inventory_quantity',
    kind: 'number',
    decimals: 0,
    max: '999999',
    when: (now) => isCounted(now) && !now.learnt.counted,
    show: ({ only }) => only.inventory_item.init_available,
    enter: (now: Entry, init_available: string) => withStock(now, { init_available }),
  },
  {
    label: 'continue_sell_shortage',
    kind: 'choose',
    show: ({ only }) => joined(sellingOn(only).map((one) => t(CHANNELS[one]))),
    async choose({ only }) {
      const policys = STOCK_POLICIES.map((key) => ({ key, name: t(CHANNELS[key]), id: only[key] }));
      const chosen = await choose('continueSellShortage', { policys }, 'onChange');
      return (
        chosen &&
        ((now) => ({
          ...now,
          only: withSellingOn(
            now.only,
            chosen.map(({ id }) => id),
          ),
        }))
      );
    },
  },
  {
    label: 'pos_only_warns',
    kind: 'switch',
    at: 'only.pos_sale_only_tip_is',
    when: ({ only }) => only.pos_inventory_policy === 'CONTINUE',
  },
];
const delivery: Row<Entry>[] = [
  { label: 'transport_required', kind: 'switch', at: 'only.requires_shipping' },
  {
    label: 'weight',
    kind: 'number',
    decimals: 3,
    max: '99999999',
    at: 'only.weight',
    when: ({ only }) => only.requires_shipping,
  },
  {
    label: 'weight_unit',
    kind: 'options',
    at: 'only.weight_unit',
    options: [
      ['kilogram', 'kg'],
      ['gram', 'g'],
    ],
    when: ({ only }) => only.requires_shipping,
  },
];
/** Of a product without options. Variants say it for themselves. */
export const stockCard = ({ mode, store }: Ware): Card<Entry> => ({
  title: mode === 'KIT' ? 'delivery_settings' : 'inventory_info',
  when: (now) => !hasOptions(now),
  rows: [
    ...(mode === 'KIT' ? [] : [...codes, ...counting(store)]),
    ...delivery,
    ...(mode === 'KIT'
      ? []
      : [
          {
            label: 'inventory_synchronization_third_platforms',
            kind: 'switch',
            at: 'only.oms_sync_inventory_is',
            help: 'sync_stock_help',
          } satisfies Row<Entry>,
        ]),
  ],
});
