import { playServer } from '@/core/server/played';
import { rowsIn } from '@/core/server/http';
import { findGoods, newLine } from './goods';
import { type BridgeOrder, TRANSFER_UNIT } from './kind';

const item = {
  item_num: 7,
  item_name: '菠菜',
  item_unit: '把',
  item_transfer_unit: '箱',
  item_transfer_rate: 3,
  item_transfer_price: '10',
  item_assist_unit: '捆',
  item_assist_rate: 6,
};
test.each([
  ['the unit of transfers, at its very price', {}, false, TRANSFER_UNIT, ['箱', '3', '10']],
  ['the base unit, at its share of that', {}, false, 'item_unit', ['把', '1', '3.33333333']],
  ['the unit that the partner system counts in', {}, true, TRANSFER_UNIT, ['捆', '6', '19.99999998']],
  ['that one only where goods have it', { item_assist_unit: undefined }, true, TRANSFER_UNIT, ['箱', '3', '10']],
])('a new line begins in %s', async (_, lacks, assist, use_unit_type, [unit, rate, price]) => {
  playServer({
    'vesko/items/v2.json': { data: [{ ...item, ...lacks }] },
    'vesko_settings/pos_item_param.json': { data: { enable_assist_unit_as_use_unit: assist } },
  });
  const doc = { use_unit_type } as BridgeOrder;
  const [goods] = rowsIn(await findGoods(() => ({}))({ by: 'ids', value: '7', offset: 0, limit: 1 }, doc, {} as never));
  expect(goods && newLine(goods, doc)).toMatchObject({
    use_unit: unit,
    use_unit_rate: rate,
    use_unit_price: price,
    use_unit_qty: '0',
  });
});
