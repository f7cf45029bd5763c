import { StepBar as Steps } from '@/components/page/StepBar';

const STEPS = ['process_product', 'raw_material_warehousing', 'inventory_in'] as const;
export const StepBar = ({ at }: { at: 1 | 2 | 3 }) => <Steps steps={STEPS} at={at - 1} />;
