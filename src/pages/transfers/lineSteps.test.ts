import { sampleLine } from '@/components/documents/stage/sample';
import { openRecord } from '@/components/record';
import { choose } from '@/core/navigation';
import { success } from '@/core/server/http';
import { lineSteps } from './lineSteps';

jest.mock('@/core/navigation');
test('goods that take the place of others come in their quantity, free ones among them', async () => {
  const line = { ...sampleLine('A', '4', '2'), virtual_item_id: 'v', gift_use_unit_qty: '2', gift_base_unit_qty: '2' };
  const open = openRecord({ transfer_out_order_detail_list: [line] }, {});
  const rules = {
    find: async () => success({ data: [{ id: 'B' }] }),
    newLine: () => ({ ...sampleLine('B', '0', '3'), gift_use_unit: '个', gift_use_unit_rate: '1' }),
    recompute: (now: object) => now,
  };
  jest.mocked(choose).mockResolvedValue({ actual_item_id: 'B', pre_rate: 2, actual_item_base_unit_rate: 3 });
  const [replace] = lineSteps(() => rules as never);
  await replace?.run(line as never, open as never);
  expect(open.get().values.transfer_out_order_detail_list).toMatchObject([
    { product_variant_id: 'B', use_unit_qty: '6', gift_use_unit_qty: '3', gift_base_unit_qty: '3' },
  ]);
});
