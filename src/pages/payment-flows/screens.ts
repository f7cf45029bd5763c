import { soon } from '@/components/soon';
import type { PaySubMerchant } from './api';

export const PaymentFlow = soon();
export const PaymentFlowDetail = soon<{ pay_id: string; platform_mp_is: boolean; onReflesh?: () => void }>();
interface Choosing<T> {
  onConfirm: (chosen: T[]) => void;
}
export const MerchantChoose = soon<
  Choosing<PaySubMerchant> & { onlyRequestOrderIs: boolean; initialMerchant: readonly PaySubMerchant[] }
>();
export const ChannelChoose = soon<
  Choosing<{ id: string; title: string }> & { initialTypes: readonly { id: string; title: string }[] }
>();
export const PayStatusChoose = soon<
  Choosing<{ name: string }> & {
    allValues: readonly { name: string }[];
    pageTitle: string;
    initialStatus: readonly { name: string }[];
  }
>();
