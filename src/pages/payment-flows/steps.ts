// Money that goes back, and payments that are looked into again: both once, whatever becomes of the answer.
import { confirm } from '@/components/dialogs';
import { type Outcome, takeStep } from '@/components/steps';
import type { OperationLogRecord } from '@/core/journal/systemLog';
import { Modal } from '@/core/overlay';
import { withData } from '@/core/server/http';
import { t, type TextKey } from '@/core/texts';
import { getPaydetail, paymentAppeal, type PaymentFlowRecord, paymentRefund } from './api';
import { appealResult, isUnrefunded } from './payments';

const logOf = (deed: TextKey): OperationLogRecord => ({
  operate_cmd: t('edit'),
  operate_content: t(deed),
  operate_func: t('payment_flow'),
});
export const readFlow = async (pay_id: string, platform_mp_is: boolean) =>
  withData(await getPaydetail({ pay_id, platform_mp_is }));

/** All of a payment goes back. */
export async function refund({ pay_id, order_no }: PaymentFlowRecord, platform: boolean): Promise<Outcome | undefined> {
  if (!(await confirm([t('whether_all_refund')], t('refund'), true))) return undefined;
  return takeStep<unknown>({
    on: `payment ${order_no}`,
    name: 'refund',
    call: () => paymentRefund({ platform_mp_is: platform, order_no }),
    async look() {
      const now = await readFlow(pay_id, platform);
      return now.isSuccess() ? !isUnrefunded(now.success().data) && {} : undefined;
    },
    log: () => logOf('refund'),
    crash: '退款操作失败',
  });
}
/** A failed payment: the platform looks anew whether the money came. */
export async function appeal({ order_no }: PaymentFlowRecord, platform: boolean): Promise<Outcome | undefined> {
  if (!(await confirm([t('whether_confirm_appeal')], t('appeal')))) return undefined;
  return takeStep({
    on: `payment ${order_no}`,
    name: 'appeal',
    call: async () => withData(await paymentAppeal({ platform_mp_is: platform, order_no })),
    log: () => logOf('appeal'),
    done: (answer) => Modal.alert(t('alert'), appealResult(answer), [{ text: t('i_see') }]),
    crash: '申诉操作失败',
  });
}
