import { act, renderHook } from '@testing-library/react-native';
import { openDocuments } from '@/machines/documents/open/openDocuments';
import { sampleLine } from '@/machines/documents/testing/sample';
import { productionStorage } from '../productionStorage';
import type { ProduceStorageOrder } from '../records';
import { useTotals } from './totals';

test('a 0 is refused, also when the next material is typed before a busy phone says that its field was left', () => {
  const drafts = { write: () => undefined, drop: () => undefined, flush: async () => undefined };
  const materials = ['面粉', '糖'].map((id) => {
    const share = { finished_product_variant_id: '面包', use_unit_qty: '1', base_unit_qty: '1' };
    return { ...sampleLine(id, '1', '2'), material_detail_list: [share] };
  });
  const order = { produce_storage_order_detail_list: [], material_list: materials } as unknown as ProduceStorageOrder;
  const document = openDocuments<ProduceStorageOrder>(productionStorage, drafts).open(order);
  const refuse = jest.spyOn(document, 'refuseCount');
  const { result } = renderHook(() => useTotals(document));
  act(() => result.current.type('面粉', 'use_unit_qty', '0'));
  act(() => result.current.type('糖', 'use_unit_qty', '3'));
  expect(refuse.mock.calls).toEqual([['面粉 实际用量不能为零']]);
  expect(document.get().values.material_list.map((line) => line.use_unit_qty)).toEqual(['1', '3']);
});
