import { confirm } from '@/components/dialogs';
import { toviLog } from '@/core/logging/logger';
import { type Decimal, isZero } from '@/core/numbers';
import { Toast } from '@/core/overlay';
import { t } from '@/core/texts';
import type { CartLine } from '@/core/types/sale';
import type { CartHost } from './cart';
import { belowLeast } from './cartLines';

/** Messages and questions before goods get into a cart. `appLog`: how its lines in the log begin. */
export const cartHost = (appLog: string, action: string): CartHost => ({
  onRefused() {
    toviLog(`${action}-库存不足`);
    Toast.warning(t('sold_out_for_sale'));
  },
  async confirm(objection, { product_title: title }) {
    const isOutsideHours = objection === 'outsideHours';
    const agreed = isOutsideHours
      ? await confirm([t('在本时段不可销售', { title })], t('继续销售'))
      : await confirm([t('sold_out_sell_anyway')]);
    if (!agreed) toviLog(isOutsideHours ? '在本时段不可销售' : `${action}-库存不足-用户操作拒绝添加`);
    return agreed;
  },
  appLog: (line) =>
    toviLog(
      `${appLog}${action}购物车：规格ID【${line.id}】商品ID【${line.product_id}】商品名称【${line.product_title}|${line.product_variant_title || '-'}】数量【${line.item_qty}】`,
    ),
});
/** Whether the count is below the least quantity: then a message says so. 0 is allowed, for it removes the line. */
export function isTooFew(line: CartLine, count: Decimal): boolean {
  const objection = isZero(count) ? undefined : belowLeast(line, count);
  if (objection) Toast.warning(objection);
  return Boolean(objection);
}
