import { moneyText } from '@/components/figures';
import { HIDDEN_TEXT } from '@/core/constants/limits';
import type { Right, User } from '@/core/rights/user';
import { type ApiResult, failUnsent } from '@/core/server/http';
import { t, type TextKey } from '@/core/texts';
import type { Calls } from '../calls';
import type { OperationAnswer, Doc, FindObjection, Operation } from '../description';
import { stockShort } from '../operations/answers';

export const isNew = ({ id }: Doc): boolean => !id;
/** Nobody has audited it yet: it can be changed. */
export const isWaiting = ({ state_code = 10 }: Doc): boolean => state_code === 10;
export const isInState =
  (...codes: number[]) =>
  ({ id, state_code = 10 }: Doc): boolean =>
    Boolean(id) && codes.includes(state_code);
/** A document can only be taken back where it was made. */
export const isMadeHere = ({ create_location_id }: Doc, { locationId }: User): boolean =>
  create_location_id === locationId;

/**
 * Reads figures that only the server has, such as costs, before each call that sends the document, also when an audit
 * runs again without some goods. Without them nothing is sent: goods booked out at 0 would falsify the stock's value.
 */
export function readBeforeSending<D extends Doc>(calls: Calls<D>, learn: (doc: D) => Promise<ApiResult<D>>) {
  const afterLearning = (call: Calls<D>['add']) => async (doc: D) => {
    const response = await learn(doc);
    return response.isSuccess() ? call(response.success().data) : failUnsent(response);
  };
  const { add, update, audit, addAndAudit } = calls;
  return {
    ...calls,
    add: afterLearning(add),
    update: afterLearning(update),
    audit: afterLearning(audit),
    addAndAudit: afterLearning(addAndAudit),
  };
}

/** What happens to the stock, for the question. */
function effectText<D>(effect: TextKey | ((doc: D) => TextKey | undefined) | undefined, doc: D): string[] {
  const key = typeof effect === 'function' ? effect(doc) : effect;
  return key ? [t(key)] : [];
}
const asksSave = () => ({ lines: [t('do_you_confirm_save'), t('save_and_audit_in_next_edit')] });

/**
 * To save or audit a document, new or stored. `objections`: reasons in the answer that stop an audit. `stockEffect`:
 * what it does to the stock.
 */
export function saveOperations<D extends Doc>(
  calls: Omit<Calls<D>, 'remove'>,
  rights: { edit: Right; audit: Right },
  objections: FindObjection<D>[] = [],
  stockEffect?: TextKey | ((doc: D) => TextKey),
) {
  const asksAudit = (doc: D) => ({ lines: [t('do_you_confirm_audit'), ...effectText(stockEffect, doc)] });
  const save = {
    label: 'save',
    place: 'bar',
    right: rights.edit,
    checks: 'save',
    question: asksSave,
    sends: 'document',
  } as const;
  const audit = {
    label: 'audit',
    place: 'bar',
    right: rights.audit,
    checks: 'audit',
    question: asksAudit,
    sends: 'document',
    objections,
  } as const;
  return {
    save: {
      ...save,
      isVisible: isNew,
      creates: true,
      call: calls.add,
      resultPage: { type: 'save', money: 'answer', continueTo: 'add' },
      texts: {
        loading: 'saving',
        logCommand: 'create',
        logContent: 'create_order_no',
        verb: '创建',
        crashTitle: (noun) => `保存${noun}失败`,
      },
    },
    update: {
      ...save,
      isVisible: isInState(10),
      call: calls.update,
      resultPage: { type: 'save', money: 'sent', continueTo: 'list' },
      texts: {
        loading: 'saving',
        logCommand: 'edit',
        logContent: 'edit_order_no',
        verb: '编辑',
        crashTitle: (noun) => `更新${noun}失败`,
      },
    },
    audit: {
      ...audit,
      isVisible: isInState(10),
      call: calls.audit,
      resultPage: { type: 'audit', money: 'answer', continueTo: 'list' },
      texts: { loading: 'auditing', logCommand: 'audit', logContent: 'audit_order_no', verb: '审核' },
    },
    saveAndAudit: {
      ...audit,
      isVisible: isNew,
      creates: true,
      call: calls.addAndAudit,
      resultPage: { type: 'audit', money: 'answer', continueTo: 'add' },
      texts: {
        loading: 'auditing',
        logCommand: 'save_and_audit',
        logContent: 'save_and_audit_order_no',
        verb: '保存并审核',
      },
    },
  } satisfies Record<string, Operation<D>>;
}
/** The five operations that every kind has. */
export const writeOperations = <D extends Doc>(
  calls: Calls<D>,
  rights: { edit: Right; audit: Right; delete: Right },
  objections?: FindObjection<D>[],
  stockEffect?: TextKey | ((doc: D) => TextKey),
) =>
  ({
    ...saveOperations(calls, rights, objections, stockEffect),
    delete: {
      ...byId(calls.remove),
      label: 'delete',
      right: rights.delete,
      isVisible: isInState(10),
      question: () => ({ lines: [t('confirm_delete_document')], confirm: 'delete', isDestructive: true }),
      resultPage: { type: 'delete', money: 'document', continueTo: 'list' },
      texts: { loading: 'deleting', logCommand: 'delete', logContent: 'delete_order_no', verb: '删除' },
    },
  }) satisfies Record<string, Operation<D>>;

/** The operation, with a result page that names no amount. */
export const withoutAmount = <O extends Pick<Operation<never>, 'resultPage'>>(operation: O): O => ({
  ...operation,
  ...(operation.resultPage && { resultPage: { ...operation.resultPage, money: 'none' } }),
});

const byId = <D extends Doc>(call: (id: string) => Promise<ApiResult<OperationAnswer<D>>>) =>
  ({ place: 'menu', sends: 'id', call: (doc: D) => call(doc.id ?? '') }) as const;

/** `type` names the kind in the question. */
export const voidOperation = <D extends Doc>(
  call: (id: string) => Promise<ApiResult<OperationAnswer<D>>>,
  right: Right,
  type: TextKey,
): Operation<D> => ({
  ...byId(call),
  label: 'cancellation',
  right,
  isVisible: (doc, user) => isInState(20)(doc) && isMadeHere(doc, user),
  question: () => ({ lines: [t('sure_void_document', { type: t(type) })], isDestructive: true }),
  resultPage: { type: 'cancel', money: 'document', continueTo: 'list' },
  texts: { loading: 'canceling', logCommand: 'cancellation', logContent: 'cancel_order_no', verb: '作废' },
});
/** `stockEffect`: what it does to the stock. */
export const antiAuditOperation = <D extends Doc>(
  call: (id: string) => Promise<ApiResult<OperationAnswer<D>>>,
  right: Right,
  type: TextKey,
  stockEffect?: TextKey | ((doc: D) => TextKey | undefined),
): Operation<D> => ({
  ...byId(call),
  label: 'anti_audit',
  right,
  isVisible: (doc, user) => isInState(20)(doc) && isMadeHere(doc, user),
  question: (doc) => ({
    lines: [t('do_you_confirm_anti_audit_order', { type: t(type) }), ...effectText(stockEffect, doc)],
  }),
  keepsDraft: true, // what was changed here before the audit can go on
  objections: [stockShort('goods_gone_again')],
  resultPage: { type: 'antiAudit', money: 'document', continueTo: 'list' },
  texts: { loading: 'anti_auditing', logCommand: 'anti_audit', logContent: 'anti_audit_order_no', verb: '反审核' },
});
/** Offered to those who may write. The result page shows the amount of the new document, unless `showsAmount` is false. */
export const copyOperation = <D extends Doc>(
  call: (id: string) => Promise<ApiResult<OperationAnswer<D>>>,
  right: Right,
  type: TextKey,
  { showsAmount = true } = {},
): Operation<D> => ({
  ...byId(call),
  label: 'copy',
  right,
  isVisible: (doc, { rights }) => isInState(10, 20)(doc) && Boolean(rights[right]),
  creates: true,
  keepsDraft: true,
  question: () => ({ lines: [t('do_you_confirm_copy', { type: t(type) })] }),
  resultPage: {
    type: 'save',
    money: 'none',
    continueTo: 'list',
    lines: (copy, { hidesMoney }) => [
      t('copy_made'),
      `【${copy.order_no ?? ''}】`,
      ...(showsAmount
        ? [`${t('document_amount')} ${t('money_symbol')}${hidesMoney ? HIDDEN_TEXT : moneyText(copy.money)}`]
        : []),
    ],
  },
  texts: {
    loading: 'saving',
    logCommand: 'copy',
    logContent: 'copy_order_no',
    verb: '复制',
    crashTitle: (noun) => `复制${noun}`,
  },
});
