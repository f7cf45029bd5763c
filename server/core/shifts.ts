// What came in at the tills, from sales and from members who filled their cards, and the shifts that took it: each store
// has one until 15:00 and one after it.
import { formatDate, MOMENT } from '../../src/core/dates/dates';
import { topUps } from '../topUps';
import { BUSY, busyCashier } from './cashiers';
import { daysOf, findSales, grouped, type Sale, type SalesQuery, seededRandom, shops, shopsIn } from './ledger';

export interface Taking {
  kind: 'business_revenue' | 'deposit';
  method: string;
  money: number;
  at: string;
  store: string;
  staff: string;
}
export const takings = (query: SalesQuery): Taking[] => [
  ...findSales(query).flatMap(({ payments, at, store, staff }) =>
    payments.map(({ name: method, money }): Taking => ({ kind: 'business_revenue', method, money, at, store, staff })),
  ),
  ...topUps(query).map(({ at, store, money, method, staff = busyCashier(seededRandom(at + store, BUSY)) }): Taking => ({
    kind: 'deposit',
    method,
    money,
    at,
    store,
    staff,
  })),
];

const HALVES = [
  ['1', '07:30:00', '15:00:00'],
  ['2', '15:00:00', '22:30:00'],
] as const;
type Half = (typeof HALVES)[number][0];
export interface Shift {
  no: string;
  store: string;
  storeName: string;
  from: string;
  /** Undefined while it runs. */
  to?: string;
  opener: string;
  closer: string;
  till: string;
  sales: readonly Sale[];
  takings: readonly Taking[];
}
const halfOf = ({ at }: { at: string }): Half => (at.slice(11) < '15:00:00' ? '1' : '2');
const numberOf = (day: string, store: string, half: Half) =>
  `BC${day.replaceAll('-', '')}${store.toUpperCase()}${half}`;

/** The newest ones first. */
export function shifts(query: SalesQuery): Shift[] {
  const shiftNumberOf = (entry: { at: string; store: string }) =>
    numberOf(entry.at.slice(0, 10), entry.store, halfOf(entry));
  const salesByShift = new Map(grouped(findSales(query), shiftNumberOf));
  const takingsByShift = new Map(grouped(takings(query), shiftNumberOf));
  const stores = shopsIn(query);
  const now = formatDate(new Date(), MOMENT);
  return daysOf(query.from, query.to)
    .flatMap((day) =>
      HALVES.flatMap(([half, begins, ends]) =>
        stores.flatMap(({ id: store, name: storeName }): Shift[] => {
          const no = numberOf(day, store, half);
          const shiftTakings = takingsByShift.get(no) ?? [];
          // Somebody may begin earlier and end later than the others.
          const moments = shiftTakings.map((one) => one.at).toSorted();
          const from = [`${day} ${begins}`, ...moments].toSorted()[0] ?? '';
          const to = [`${day} ${ends}`, ...moments].toSorted().at(-1) ?? '';
          if (from > now) return [];
          return [
            {
              no,
              store,
              storeName,
              from,
              to: `${day} ${ends}` > now ? undefined : to,
              opener: busyCashier(seededRandom(`${no}a`, BUSY)),
              closer: busyCashier(seededRandom(`${no}b`, BUSY)),
              till: `POS-${8001 + shops.findIndex(({ id }) => id === store)}`,
              sales: salesByShift.get(no) ?? [],
              takings: shiftTakings,
            },
          ];
        }),
      ),
    )
    .toReversed();
}
/** One that may be seen, by its number. */
export function shiftOf(no: string): Shift | undefined {
  const [, year, month, date] = /^BC(\d{4})(\d\d)(\d\d)/.exec(no) ?? [];
  const day = `${year}-${month}-${date}`;
  return year ? shifts({ from: `${day} 00:00:00`, to: `${day} 23:59:59` }).find((one) => one.no === no) : undefined;
}
