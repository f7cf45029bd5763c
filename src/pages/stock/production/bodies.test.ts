import { sampleLine } from '@/machines/documents/testing/sample';
import { testSentBodies } from '@/machines/documents/testing/sends';
import { materialRequisition } from './materialRequisition';
import { productionStorage } from './productionStorage';
import { storeProcessing } from './storeProcessing';

testSentBodies(materialRequisition, [
  ['audit', { material_got_at: '' }, [sampleLine('A', '1', '1.00000001')], { material_got_at: '2024-05-02 09:05:07' }],
  ['save', { material_got_at: '' }, [], { material_got_at: '' }],
]);
testSentBodies(productionStorage, [
  ['save', { storaged_at: '2024-05-03' }, [], { material_out_type: 'BY_USE', storaged_at: '2024-05-03 00:00:00' }],
]);
testSentBodies(storeProcessing, [
  ['update', { storaged_at: '2024-05-03' }, [], { storaged_at: '2024-05-03 00:00:00' }],
]);
