// What each step writes: in the merchant's log, in the app log, in a crash report.
import type { OperationLogRecord } from '@/core/logging/systemLog';
import { inChinese, t, type TextKey } from '@/core/texts';
import { callsNoRider, type StepName } from './actions';
import type { SalesOrder } from './api';

interface StepLogs {
  /** For the app log, when it was pressed. */
  onPressLog?: string;
  /** For the merchant's log, once it is done; some steps keep none. */
  operationLog?: OperationLogRecord;
  /** For the app log, once it is done. */
  appLog?: string;
  crashTitle: string;
}
type StepLogWriter = (number: string, input: unknown, order: SalesOrder) => StepLogs;
const operationLog = (command: TextKey, content: string, part: TextKey = 'order_manage'): OperationLogRecord => ({
  operate_cmd: t(command),
  operate_content: content,
  operate_func: t(part),
});

const handOverLogs =
  (label: TextKey, pressed: string): StepLogWriter =>
  (number) => ({
    onPressLog: pressed,
    operationLog: operationLog('delivery_or_write_off', t(label) + number),
    appLog: `发货/核销:${t(label)}${number}`,
    crashTitle: `小程序订单${inChinese(label)}失败`,
  });
const markLogs =
  (label: TextKey): StepLogWriter =>
  () => ({
    onPressLog: '点击了已自提/已发货',
    operationLog: operationLog('edit', t('advance_order_marked', { name: t(label) })),
    appLog: `预定单标记为${t(label)}`,
    crashTitle: `pos预定单标记为${inChinese(label)}失败`,
  });
const readyLogs =
  (pressed: () => string): StepLogWriter =>
  (number) => ({
    onPressLog: pressed(),
    operationLog: operationLog('ready_order', t('ready_order') + number),
    appLog: `准备订单${number}`,
    crashTitle: '小程序订单准备失败',
  });
const parcelLogs =
  (command: TextKey, pressed: string, doneText: string): StepLogWriter =>
  (number, courier) => ({
    onPressLog: pressed,
    operationLog: operationLog(command, t('express_delivery') + number),
    appLog: `${doneText}:${JSON.stringify(courier)}${number}`,
    crashTitle: `${inChinese(command)}失败`,
  });
const decisionLogs =
  (pressed: string, decision: TextKey, doneText: string, crash: string): StepLogWriter =>
  (number) => ({
    onPressLog: `点击了${pressed}`,
    operationLog: operationLog('edit', t(decision) + number),
    appLog: doneText + number,
    crashTitle: crash,
  });
const onlyCrashTitle =
  (crash: string, pressed?: TextKey): StepLogWriter =>
  () => ({ onPressLog: pressed && t(pressed), crashTitle: crash });

const clickText = () => t('click_ready_order');
const stepLogs: Readonly<Record<StepName, StepLogWriter>> = {
  reshipping: (number) => ({
    onPressLog: '点击重新调用按钮',
    operationLog: operationLog('edit', t('order_reshipping') + number, 'order_management'),
    appLog: `订单重新调用${number}`,
    crashTitle: '订单重新调用异常',
  }),
  prepare_call_rider: (number, input, order) => ({
    ...readyLogs(clickText)(number, input, order),
    onPressLog: callsNoRider({ order }) ? undefined : clickText(),
  }),
  ready_order: readyLogs(clickText),
  prepared_to_collect: readyLogs(() => '点击了准备自提/发货'),
  ready_ship: readyLogs(() => '点击了准备自提/发货'),
  calling_rider: onlyCrashTitle('呼叫骑手失败', 'calling_rider'),
  cancel_call_p: onlyCrashTitle('取消呼叫骑手失败', 'cancel_call_p'),
  shipping_cancel: onlyCrashTitle('取消配送失败', 'cancel_call_p'),
  write_off: handOverLogs('write_off', '点击了核销按钮'),
  deliver_goods: handOverLogs('deliver_goods', '点击了订单发货'),
  send_parcel: parcelLogs('deliver_goods', '点击了订单快递发货', '保存发货信息'),
  modify_delivery: parcelLogs('modify_delivery', '点击了修改订单快递发货', '更新发货信息'),
  mark_self_raised: markLogs('self_picked'),
  mark_as_shipped: markLogs('shipped'),
  receive_orders: decisionLogs('接单', 'accept', '接单', '接单失败'),
  refuse_orders: decisionLogs('拒单', 'refuse_orders', '拒单', '拒单异常'),
  dining_out_01: (number) => ({
    onPressLog: t('dining_out_01'),
    operationLog: operationLog('dining_out_01', t('dining_out_01') + number),
    appLog: `${t('dining_out_01')} ${number}`,
    crashTitle: '小程序订单准备失败',
  }),
  agree_refund: decisionLogs('同意退款', 'agree_refund', '订单同意退款', '同意退款失败'),
  refuse_refund: decisionLogs('拒绝退款', 'refuse_refund', '订单拒绝退款', '拒绝退款异常'),
  confirm_receipt: onlyCrashTitle('确认收货失败'),
  cancel_order: onlyCrashTitle('取消订单'),
  real_merchant_memo: onlyCrashTitle('商家备注'),
  order_attachment: onlyCrashTitle('添加附件'),
};
/** `input`: what was chosen or typed for it. */
export const logsOf = (name: StepName, order: SalesOrder, input?: unknown): StepLogs =>
  stepLogs[name](`[${order.order_no ?? ''}]`, input, order);
