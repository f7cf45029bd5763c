// The merchant's receipt templates.
import type { BillPrintSetting } from '../../src/printing/api';
import {
  LOCAL_DELIVER_RECEIPT_FIELDS,
  SELF_PICK_RECEIPT_FIELDS,
} from '../../src/printing/order-receipt/defaultTemplates';
import { formatOf } from '../../src/printing/order-receipt/template';

export const billSettings: BillPrintSetting[] = [
  { bill_kind: 'SELF_PICK_BILL', print_bill_format: formatOf(SELF_PICK_RECEIPT_FIELDS) },
  { bill_kind: 'LOCAL_DELIVER_BILL', print_bill_format: formatOf(LOCAL_DELIVER_RECEIPT_FIELDS) },
];
