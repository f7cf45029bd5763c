// Printers that the service drives through their makers' clouds, and what each of them prints.
import * as api from '../src/pages/company/cloud-printers/api';
import { listOf, on, pageOf, refuse, textOf } from './core/router';
import { storesInSight } from './core/tokens';
import { records } from './core/world';
import { stores } from './seed/people';

const printInfos = (...rows: [order_print_type: string, print_copies: number][]) =>
  rows.map(([order_print_type, print_copies]) => ({ order_print_type, print_copies }));
const rules: readonly api.PrintRule[] = [
  {
    id: '1',
    rule_name: '前台结账',
    print_type: 'BILL',
    print_rule_order_info_list: printInfos(['REFUND_BILL', 1], ['SALE_BILL', 2], ['PRE_BILL', 1]),
  },
  {
    id: '2',
    rule_name: '网店订单',
    print_type: 'BILL',
    print_rule_order_info_list: printInfos(['ONLINE_ORDER_BILL', 1]),
  },
  {
    id: '3',
    rule_name: '热菜间',
    print_type: 'KITCHEN',
    print_rule_order_info_list: printInfos(['KITCHEN_TOTAL', 1], ['KITCHEN_DETAIL', 1], ['KITCHEN_RUSH', 1]),
  },
  { id: '4', rule_name: '水吧杯贴', print_type: 'LABEL', print_rule_order_info_list: printInfos(['DRINK_LABEL', 1]) },
];

interface StoredPrinter extends api.SavedCloudPrinter {
  location_id: string;
}
const seedPrinters = ({ id: location_id }: { id: string }, at: number): StoredPrinter[] => {
  const printer = (n: number, name: string, model: string, printer_kind: string, rule: string): StoredPrinter => ({
    id: `${at * 10 + n}`,
    location_id,
    name,
    printer_model_name: model,
    out_printer_id: `9${at}2516${n}`,
    out_printer_check_code: `k${at}x7q${n}`,
    width: '58',
    printer_kind,
    hardware_printer_parameter_list: [
      { parameter: JSON.stringify([{ printer_kind, print_amount: 1, order_source: 'POS' }]) },
    ],
    hardware_printer_location_list: [{ location_id }],
    print_rule_id_list: [rule],
  });
  return [
    printer(1, '前台小票机', '飞鹅云票据', 'BILL_PRINTER', '1'),
    printer(2, '水吧标签机', '飞鹅云标签', 'LABEL_PRINTER', '4'),
  ];
};
const printers = records(() => {
  const seededPrinters = stores.flatMap((store, at) => seedPrinters(store, at + 1));
  return { made: 10_000, all: new Map(seededPrinters.map((one): [string, StoredPrinter] => [one.id, one])) };
});
const visiblePrinters = (): StoredPrinter[] => {
  const visible = storesInSight();
  return [...printers().all.values()].filter(({ location_id }) => visible.has(location_id));
};
const find = (id: unknown): StoredPrinter =>
  visiblePrinters().find((one) => one.id === textOf(id)) ?? refuse('打印机不存在，可能已被删除');
const printersOf = (store: unknown): StoredPrinter[] =>
  visiblePrinters().filter(({ location_id }) => listOf(store).includes(location_id));

on(api.getPrinters, ({ apply_location_id_list, ...page }) =>
  pageOf(page, printersOf(apply_location_id_list).toReversed(), ({ name }) => name),
);
on(api.deletePrinter, ({ id }) => void printers().all.delete(find(id).id));
on(api.getPrintRules, ({ print_type_list }) => {
  const types = listOf(print_type_list);
  return rules.filter(({ print_type }) => !types.length || types.includes(print_type));
});
on(api.savePrinterSetting, (body) => {
  const number = textOf(body.out_printer_id).trim() || refuse('请填写设备编号');
  if (!textOf(body.name).trim()) refuse('请填写打印机名称');
  if (/飞鹅|映美/.test(body.printer_model_name) && !textOf(body.out_printer_check_code).trim()) refuse('请填写校验码');
  if ([...printers().all.values()].some((one) => one.out_printer_id === number)) refuse('该设备已添加');
  const id = String((printers().made += 1));
  const location_id = body.hardware_printer_location_list?.[0]?.location_id ?? '';
  if (!storesInSight().has(location_id)) refuse('没有该门店的权限');
  printers().all.set(id, { ...body, id, location_id, out_printer_id: number, print_rule_id_list: [] });
  return { id };
});
on(api.updatePrintRule, ({ hardware_printer_id, print_rule_id_list }) => {
  const printer = find(hardware_printer_id);
  if (print_rule_id_list.some((id) => !rules.some((rule) => rule.id === id))) refuse('打印规则不存在');
  printers().all.set(printer.id, { ...printer, print_rule_id_list });
});

/** What went wrong is said in the answer, not as a refusal. */
const printError = (location_id: string, kind: string): string | undefined =>
  printersOf(location_id).some(({ printer_kind }) => printer_kind === kind) ? undefined : '门店没有可用的云打印机';
on(api.billCloundPrint, ({ location_id }) => printError(location_id, 'BILL_PRINTER'));
on(api.labelCloundPrint, ({ location_id }) => printError(location_id, 'LABEL_PRINTER'));
