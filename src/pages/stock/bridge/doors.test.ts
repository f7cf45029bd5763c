import { doorOf } from '@/core/routes';
import { applications } from './applications/applications';
import { requisitions } from './requisitions/requisition';
import './routes';
import { transfersIn, transfersOut } from './transfers/transfers';

test.each([applications, requisitions, transfersIn, transfersOut].map(({ kind }) => [kind.name, kind] as const))(
  '%s: whoever may read a document reads its lines, too',
  (_, { routes, lines }) => {
    const [list, ...inside] = [routes.list, routes.page, lines.routes?.line ?? ''].map(doorOf);
    expect(list).toMatch(/ReadEnable$/);
    for (const door of inside) expect([door].flat()).toContain(list);
  },
);
