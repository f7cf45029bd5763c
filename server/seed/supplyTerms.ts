// On which terms the distribution centre supplies single goods: least, step and most of a day, and prices by quantity.
import type { GoodsMark } from '../../src/machines/pickers/chainProducts';
import type { OrderTerms } from '../../src/pages/stock/requisitions/api';

interface Supplied extends OrderTerms {
  item_corner_mark?: GoodsMark;
}
const cold: GoodsMark = { corner_mark_type: 'WORD', corner_mark_title: '冷链', corner_mark_style: 'STYLE_2' };
export const terms: Readonly<Record<string, Supplied>> = {
  '有机上海青（基地直采，精选净菜）': {
    base_unit_min_order_qty: '40',
    base_unit_order_multiple: '40',
    exceed_discount_order_combine_list: [
      { threshold_qty: '200', discount_type: 'CUT_PRICE_RATE', chain_discount_val: '9.5' },
    ],
  },
  沙瓤西红柿: {
    base_unit_order_multiple: '5',
    exceed_discount_order_combine_list: [
      { threshold_qty: '50', discount_type: 'CUT_PRICE', chain_discount_val: '6.9' },
      { threshold_qty: '100', discount_type: 'CUT_PRICE', chain_discount_val: '6.5' },
    ],
  },
  '清晨牧场高端鲜牛奶 巴氏杀菌 原生高钙': { base_unit_day_max_order_qty: '72', item_corner_mark: cold },
  原味酸奶: { item_corner_mark: cold },
};
