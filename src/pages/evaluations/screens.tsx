import { soon } from '@/components/soon';

export const OrderEvaluate = soon();
export const OrderEvaluateDetail = soon();
