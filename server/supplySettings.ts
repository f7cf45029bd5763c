// The chain's settings of its supply chain.
import { readBaseSettings } from '../src/core/api/chainSettings';
import type { ChainSettings } from '../src/core/store/chain';
import {
  type ArchivesSetting,
  getSettings,
  saveBaseSettings,
  saveSettings,
} from '../src/pages/goods/supply-settings/api';
import { on, refuse } from './core/router';
import { scenario } from './core/scenario';
import { records } from './core/world';

const chain = records((): { now: ChainSettings } => ({
  now: {
    product_price_precision: 2,
    staff_required_purchase: false,
    cost_exclude_order_type_list: ['TRANSFER_OUT'],
    transfer_in_create_by_transfer_out: true,
  },
}));
on(readBaseSettings, () => ({ ...chain().now, ...scenario().settings }));
on(saveBaseSettings, (body) => {
  const turnsOff = chain().now.assist_unit_as_use_unit && !body.assist_unit_as_use_unit;
  const uses = [
    { location_name: '文三路旗舰店', product_title: '黑猪五花肉', cost_card_name: '红烧肉', formula_name: '卤肉' },
  ];
  if (turnsOff) return { ...chain().now, check_assist_unit_as_use_unit: uses };
  chain().now = body as ChainSettings;
  return chain().now;
});

const archives = records((): { now: ArchivesSetting } => ({
  now: {
    product_setting: {
      barcode_active_is: true,
      barcode_length: 13,
      barcode_prefix_type: 'FIXED',
      barcode_prefix: '690',
      sku_active_is: true,
      sku_length: 10,
      sku_prefix_type: 'NONE',
    },
    archives_distribution_setting_vo: {
      material_product_auto_distribution_is: true,
      cover_document_for_location: true,
      cover_items: ['COST_PRICE', 'PURCHASE_PRICE'],
    },
  },
}));
on(getSettings, () => archives().now);
on(saveSettings, (body) => {
  const { barcode_length = 1, barcode_prefix = '', barcode_prefix_type: type } = body.product_setting;
  if (type === 'FIXED' && barcode_prefix.length >= barcode_length) return refuse('条码开头过长');
  archives().now = body;
  return true;
});
