import type { Line } from '@/machines/documents/description';
import { type Documents, documentsOf } from '@/machines/documents/open/documentsOf';
import { screensOf } from '@/machines/documents/screensOf';
import { materialRequisition } from './materialRequisition';
import { productionPlan } from './plan/productionPlan';
import { materials, productionStorage } from './productionStorage';
import type {
  LocationProduceOrder,
  MaterialLine,
  PlanLine,
  ProcessedLine,
  ProducePlanOrder,
  ProduceStorageOrder,
  ProductionProcessOrder,
} from './records';
import { products, storeProcessing } from './storeProcessing';

const processing: Documents<LocationProduceOrder, MaterialLine> = documentsOf(storeProcessing);
export const processings = screensOf(processing);
// The second list of lines, over the same open document.
export const processedGoods = screensOf<LocationProduceOrder, ProcessedLine>({
  ...processing,
  kind: { ...storeProcessing, lines: products },
});
export const storage: Documents<ProduceStorageOrder, ProcessedLine> = documentsOf(productionStorage);
export const storages = screensOf(storage);
export const storedMaterials = screensOf<ProduceStorageOrder, MaterialLine>({
  ...storage,
  kind: { ...productionStorage, lines: materials },
});
const plan: Documents<ProducePlanOrder, PlanLine> = documentsOf(productionPlan);
export const plans = screensOf(plan);
const requisition: Documents<ProductionProcessOrder, Line> = documentsOf(materialRequisition);
export const requisitions = screensOf(requisition);
