import { addDays, formatDate } from '../src/core/dates/values';
import { type DepositFigures, type DepositQuery, getWebDepositAnalysis } from '../src/pages/reports/depositsApi';
import { cents, sumOf } from './core/ledger';
import { given, listen, signIn } from './core/listening';

let stop: () => void;
beforeAll(async () => {
  stop = await listen();
  await signIn('13800000001');
});
afterAll(() => stop());

const day = (back: number) => formatDate(addDays(new Date(), -back));
const ask = (from: string, to: string, more: Partial<DepositQuery> = {}) =>
  given(
    getWebDepositAnalysis({
      date_min: `${from} 00:00:00`,
      date_max: `${to} 23:59:59`,
      offset: 0,
      limit: 100,
      location_type: 'ISSUE_CARD_LOCATION',
      ...more,
    }),
  );
test('a day begins with what the day before left, and stores make up the whole', async () => {
  const [earlier, later, both] = await Promise.all([ask(day(5), day(4)), ask(day(3), day(0)), ask(day(5), day(0))]);
  const of = ({ summary }: typeof both, field: keyof DepositFigures) => cents(summary?.[field]);
  for (const part of ['', 'gift_', 'principal_'] as const) {
    expect(of(earlier, `end_${part}money`)).toBe(of(later, `begin_${part}money`));
    expect(of(both, `deposit_${part}money`)).toBe(
      of(earlier, `deposit_${part}money`) + of(later, `deposit_${part}money`),
    );
    expect(of(both, `begin_${part}money`) + of(both, `deposit_${part}money`) - of(both, `consume_${part}money`)).toBe(
      of(both, `end_${part}money`),
    );
  }
  expect(of(both, 'deposit_money')).toBeGreaterThan(0);
  expect(of(both, 'consume_money')).toBeGreaterThan(0);
  for (const field of Object.keys(both.summary ?? {}) as (keyof DepositFigures)[])
    expect(sumOf(both.table_list ?? [], (row) => cents(row[field]))).toBe(of(both, field));
});
