import { guardOf } from '@/core/routes';
import '@/pages/company/finance/settlements/routes';
import { applications } from './applications/applications';
import { requisitions } from './requisitions/requisition';
import './routes';
import { transfersIn, transfersOut } from './transfers/transfers';

const kinds = [applications, requisitions, transfersIn, transfersOut].map(({ kind }) => [kind.name, kind] as const);
test.each(kinds)('%s: whoever may read a document reads its lines, too', (_, { routes, lines }) => {
  const [list, ...inside] = [routes.list, routes.page, lines.routes?.line ?? ''].map(guardOf);
  expect(list).toMatch(/ReadEnable$/);
  for (const guard of inside) expect([guard].flat()).toContain(list);
});
test.each(kinds)('%s: whoever may write a document gets to its last page', (_, { right, routes, lines }) => {
  const { goods, search, line } = lines.routes ?? {};
  for (const name of [routes.add, goods, search, line, routes.newPage])
    expect([guardOf(name ?? '')].flat()).toContain(right);
});
test('whoever may audit a requisition gets to the payment that it waits for', () => {
  expect([guardOf('paymentRecordsDetail')].flat()).toContain(requisitions.kind.right);
});
