// The end of an operation that was carried out: the log, the draft, the result page.
import { HIDDEN_TEXT } from '@/core/constants/limits';
import { isEqual } from '@/core/equal';
import type { Decimal } from '@/core/numbers';
import { t } from '@/core/texts';
import type { Doc, Line, OperationAnswer, OperationResultPage } from '../description';
import type { OpenDocument } from '../open/createOpenDocument';
import { isAudited, isShownInDocument } from './findCall';
import { noteAnswered } from './findNew';
import { effectOf, type OperationCall, operationOf, type OperationRun } from './operationTypes';
import type { ResultRouteParams } from './resultParams';

/** The only place that reports success. `reportedAs`: the operation whose logs and result page are shown. */
export function finish<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
  answer: OperationAnswer<D>,
  reportedAs = run.operation,
): void {
  const { kind, document, host } = run;
  const { texts, creates, keepsDraft, closingText, applyAnswer, resultPage } = reportedAs;
  if (!applyAnswer) document.setLostOperation(undefined); // a snapshot of the stock doesn't settle an earlier save
  if (!keepsDraft) document.dropDraft();
  const type = t(kind.typeName);
  const { order_no: original = '' } = call.values;
  const orderNo = creates ? (answer.order_no ?? '') : original;
  const { logContent } = texts;
  host.writeOperationLog({
    command: t(texts.logCommand),
    content: typeof logContent === 'string' ? t(logContent, { type, orderNo }) : logContent(orderNo, original),
    type,
    startedAt: new Date(call.sentAt),
  });
  host.writeAppLog(`${texts.verb}${texts.logName ?? kind.logName}[${orderNo}]`);
  if (closingText) {
    document.setClosed();
    host.close(t(closingText));
  } else if (resultPage) {
    if (!resultPage.onTop) document.setClosed();
    const params = { ...resultParams(run, resultPage, call, answer), order_no: orderNo };
    host.openResultPage(params, resultPage.onTop ?? false);
  } else if (applyAnswer) {
    document.changeSilently((current) => applyAnswer(current, answer)); // this isn't a change by the user
    writeDraftIfChanged(document);
  }
}
function writeDraftIfChanged<D extends Doc>(document: OpenDocument<D>): void {
  const { values, opened } = document.get();
  if (values !== opened) document.change((current) => ({ ...current })); // `change` writes a draft even for a mere copy
}

function resultParams<D extends Doc, L extends Line>(
  { kind, host }: OperationRun<D, L>,
  page: OperationResultPage<D>,
  call: OperationCall<D>,
  answer: OperationAnswer<D>,
): ResultRouteParams {
  const { type, continueTo, lines, printRoute, printLabels } = page;
  const { values, sent } = call;
  const hidesMoney = kind.hidesMoney?.(host.user, values) ?? false;
  const money = kind.amount ? moneyOf(page, call, answer) : '';
  const newRoute = continueTo === 'page' ? kind.routes.page : continueTo === 'add' && kind.routes.add;
  return {
    type,
    pageTitle: t(kind.typeName),
    money: hidesMoney && money ? HIDDEN_TEXT : money, // in browsers it is part of the address, too
    hiddenMoney: hidesMoney,
    customContent: lines?.(answer, { hidesMoney, sent }),
    printRoute,
    onPrint: printLabels && (() => printLabels(values)),
    continueRoute: newRoute || kind.routes.list,
    continueRouteParams: newRoute || !host.listFilter ? undefined : { listFilter: host.listFilter },
  };
}
function moneyOf<D extends Doc>(
  { money: whose }: OperationResultPage<D>,
  { values, sent }: OperationCall<D>,
  answer: OperationAnswer<D>,
): Decimal {
  switch (whose) {
    case 'answer':
      return (answer.money ?? sent.money) || '0';
    case 'document':
      return (values.money ?? sent.money) || '0';
    case 'sent':
      return sent.money || '0';
    case 'none':
      return '';
  }
}

/** `answer`: what the server says after a payment; undefined: it isn't done, and the user knows why. */
export function finishAfterWaiting<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
  answer?: OperationAnswer<D>,
): void {
  const { values, opened, busy, isClosed } = run.document.get();
  if (!answer || busy || isClosed) return; // an operation that was begun since reads the new state
  finish(run, call, answer);
  if (!isEqual(values, opened)) run.host.showComplaint({ text: t('draft_overtaken'), seconds: 3 });
}

/**
 * A call whose answer got lost was carried out. For a new document, the state in which it was found decides, too:
 *
 *     pressed now   found as   reported as
 *     save          waiting    saved
 *     audit         waiting    "saved, but not audited yet": the page goes on with the stored document
 *     audit         audited    audited
 *     save          audited    audited if the lost call was an audit; saved if a colleague has audited it since
 *
 * `reason`: what the server said.
 */
export function finishFound<D extends Doc, L extends Line>(
  run: OperationRun<D, L>,
  call: OperationCall<D>,
  answer: OperationAnswer<D>,
  reason?: unknown,
): void {
  const { kind, document, operation, host } = run;
  const isNewDocument = operation.sends === 'document' && !isShownInDocument(operation);
  if (!isNewDocument) return finish(run, call, answer);
  noteAnswered(kind, answer);
  document.setLostOperation(undefined);
  adoptAnswer(document, answer);
  if (isAudited(answer)) {
    const lostOperation = operationOf(kind, call.operation);
    finish(run, call, answer, effectOf(lostOperation) === 'audit' ? lostOperation : operation);
  } else if (effectOf(operation) === 'audit') {
    host.showMessage([reason, t('saved_only', { step: t(operation.label) })]);
  } else {
    finish(run, call, answer);
  }
}

/** The page goes on with the id, number, state and time that the server gave the document. */
export function adoptAnswer<D extends Doc>({ get, setStored }: OpenDocument<D>, answer: OperationAnswer<D>): void {
  const { values } = get();
  const { id = values.id, order_no = values.order_no, state_code = values.state_code, updated_at } = answer;
  setStored({ ...values, id, order_no, state_code, updated_at });
}
