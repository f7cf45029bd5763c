import { sends } from '@/components/documents/stage/sends';
import { sampleLine } from '@/components/documents/stage/sample';
import { checkOrder } from './checkOrder';

const lines = [sampleLine('A', '0', '1'), sampleLine('B', '', '1')];
sends(checkOrder, [
  ['save', { checked_at: '2024-05-02' }, lines, { checked_at: '2024-05-02 00:00:00', check_order_detail_list: lines }],
  ['audit', {}, lines, { check_order_detail_list: [{ product_variant_id: 'A', use_unit_qty: '0' }] }],
]);
