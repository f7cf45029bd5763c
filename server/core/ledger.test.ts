import { findSales, previousPeriod, salesBefore, sumOf } from './ledger';
import { personNamed } from './people';
import { runAs } from './tokens';

const as = <T>(phone: string, work: () => T) => runAs(personNamed(phone), work);
const week = { from: '2026-11-02 00:00:00', to: '2026-11-08 23:59:59' };
beforeEach(() => void jest.useFakeTimers({ now: new Date('2026-12-05T12:00:00') }));
afterEach(() => void jest.useRealTimers());
test('lines and payments of each sale make its sums, and people see their own stores only', () => {
  const chainSales = as('13800000001', () => findSales(week));
  for (const sale of chainSales) {
    expect(sumOf(sale.lines, ({ income }) => income)).toBe(sale.income);
    expect(sumOf(sale.payments, ({ money }) => money)).toBe(sale.income);
    expect(sale.beforeDiscounts - sale.discount).toBe(sale.income);
    expect(sale.bill.beforeDiscounts - sale.bill.discount - sale.refund).toBe(sale.income);
  }
  const storeSales = as('13800000003', () => findSales({ ...week, stores: 's1,s3' }));
  expect(storeSales).toEqual(chainSales.filter(({ store }) => store === 's1'));
  expect(storeSales).not.toEqual([]);
  const weekBefore = { from: '2026-10-26 00:00:00', to: '2026-11-01 23:59:59' };
  expect(as('13800000001', () => salesBefore(week))).toEqual(as('13800000001', () => findSales(weekBefore)));
});

test('a month that has only begun is compared with as many days before it', () => {
  const month = { from: '2026-12-01 00:00:00', to: '2026-12-31 23:59:59' };
  expect(previousPeriod(month)).toEqual({ from: '2026-11-26 00:00:00', to: '2026-11-30 23:59:59' });
});
