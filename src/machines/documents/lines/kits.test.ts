import { success } from '@/core/server/http';
import { getProductByKitsId } from '@/machines/pickers/chainProducts';
import type { Line } from '../description';
import { getProductKitItem, kitTexts } from './kits';

jest.mock('@/machines/pickers/chainProducts');
const kit = (id: string, fields: Partial<Line> = {}): Line =>
  ({
    product_variant_psi: { product_variant_id: id, kit_is: true, base_unit: '套' },
    base_unit_qty: '2',
    ...fields,
  }) as Line;
const member = (kit_item_id: string, product_title: string) => ({
  kit_item_id,
  sub_item_id: '1',
  product_title,
  sub_item_base_unit_rate: '1.5',
  base_unit: '瓶',
});

test('kits get their members once; other lines ask for nothing', async () => {
  const request = jest.mocked(getProductByKitsId).mockResolvedValue(success({ data: [member('k1', '苹果汁')] }));
  const plain = { ...kit('a'), product_variant_psi: undefined } as Line;
  expect(await getProductKitItem([plain])).toEqual([plain]);
  expect(request).not.toHaveBeenCalled();
  const lines = await getProductKitItem([plain, kit('k1')]);
  expect(lines[1]?.kit_item_relation_list).toHaveLength(1);
  await getProductKitItem(lines);
  expect(request.mock.calls).toEqual([[['k1']]]);
  expect(kitTexts({ ...kit('k1'), ...lines[1], gift_base_unit_qty: '1' })).toEqual(['苹果汁 * 4.5瓶（其中赠 1.5瓶）']);
});
