// For tests: a kind that no feature has, made of what most kinds take. What the machine does is tested on it.
import type { DraftKey } from '@/core/drafts';
import type { RouteName } from '@/core/routes';
import { untranslated } from '@/core/texts';
import { documentCalls } from '../calls';
import type { Doc, DocumentKind, Line, LineList } from '../description';
import { multiplyLine, noQuantity, totals } from '../lines/lines';
import { deletedGoods, otherMainSupplier } from '../operations/answers';
import {
  antiAuditOperation,
  emptyFilter,
  authorRows,
  chainGoods,
  copyOperation,
  defaultWarehouse,
  hasLines,
  isWaiting,
  listQuery,
  memoRow,
  newLine,
  pageByState,
  refreshSalesman,
  salesmanRow,
  voidOperation,
  warehouseRow,
  withStock,
  writeOperations,
} from '../shared';

export interface Sample extends Doc {
  storehouse_num?: number;
  storehouse_name?: string;
  details: Line[];
}
const calls = documentCalls<Sample>('internal/samples', { idBody: 'empty' });
const title = untranslated('样单');
const right = 'purchaseOrderEditEnable';
const route = (name: string) => `sample${name}` as RouteName;
const lines: LineList<Sample, Line> = {
  field: 'details',
  routes: { goods: route('Goods'), search: route('Search'), line: route('Line') },
  recompute: multiplyLine,
  isEmpty: noQuantity,
  loadGoods: chainGoods(
    () => ({}),
    (rows, { location_id }) => withStock(rows, { locationId: location_id, unit: 'base_unit' }),
  ),
  newLine: (variant, _sample, user) => newLine(variant, user, 'base_unit', variant.base_unit_price),
};
const wayOut = { nextOperation: 'auditAgain' };
const write = writeOperations(calls, { edit: right, audit: right, delete: right }, [
  deletedGoods(lines, wayOut),
  otherMainSupplier(lines, wayOut),
]);

export const sample = {
  name: 'sample',
  typeName: title,
  logName: '样单',
  lineLogName: '样单',
  draft: 'SAMPLE' as DraftKey,
  right,
  hidesMoney: ({ rights }) => !rights.receiveOrderReadPriceEnable,
  routes: { list: route('s'), add: route('Add'), page: route('Page'), detail: route('Detail') },
  lines,
  create: ({ locationId }) => ({ location_id: locationId, details: [] }),
  read: calls.read,
  toBody: (doc) => ({ ...doc, ...totals(doc.details) }),
  list: {
    title,
    searchPlaceholder: title,
    load: calls.find,
    initialFilter: emptyFilter,
    toQuery: listQuery,
    dateTypes: [],
    filters: [],
    keptFilters: [],
    cardRows: authorRows,
    pageToOpen: pageByState,
  },
  form: {
    title,
    rows: [warehouseRow<Sample>('receive_warehouse', '', 'location_id')],
    prefill: defaultWarehouse('', 'location_id'),
  },
  page: {
    title,
    rows: [salesmanRow<Sample>('location_id', 'staff_required_inventory'), memoRow<Sample>()],
    isEditable: isWaiting,
    refresh: refreshSalesman('location_id'),
    checks: [hasLines(lines)],
  },
  operations: {
    ...write,
    auditAgain: { ...write.audit, isVisible: () => false },
    copy: copyOperation(calls.copy, right, title),
    cancel: voidOperation(calls.cancel, right, title),
    antiAudit: antiAuditOperation(calls.antiAudit, right, title),
  },
  amount: true,
} satisfies DocumentKind<Sample, Line>;

export const sampleLine = (id: string, qty: string, price: string, fields: object = {}): Line =>
  multiplyLine(
    {
      product_id: id,
      product_variant_id: id,
      product_title: id,
      use_unit: '个',
      base_unit: '个',
      use_unit_qty: qty,
      use_unit_rate: '1',
      use_unit_price: '0',
      base_unit_qty: '0',
      base_unit_price: price,
      detail_money: '0',
      ...fields,
    },
    'chosen',
  );
