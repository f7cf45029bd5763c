import { type ApiResult, fail, success } from '@/core/server/http';
import { draftFiles } from './draftFiles';
import type { Doc, Line } from '../kind';
import { openDocuments } from './open';
import { openFor } from './opening';

interface Order extends Doc {
  details: Line[];
}
const order = (...ids: string[]): Order => ({
  id: '5',
  state_code: 10,
  updated_at: '1',
  details: ids.map((product_variant_id) => ({ product_variant_id }) as Line),
});
test.each<[string, ApiResult<Order>, true | undefined, string[]]>([
  ['has the lines of the server', success({ data: order('A') }), undefined, ['A']],
  ['has those of its draft where two lists hang on each other', success({ data: order('A') }), true, ['A', 'B']],
  [
    'has those of a colleague who was there since, not of its draft',
    success({ data: { ...order('A'), updated_at: '2' } }),
    true,
    ['A'],
  ],
  ['goes on from its draft without the network', fail({ lost: true }), undefined, ['A', 'B']],
  ['is not opened when it is refused', fail({}), undefined, []],
])('a document %s', async (_, answer, wholeDraft, expected) => {
  const kept = JSON.stringify(order('A', 'B'));
  const drafts = draftFiles({ read: async () => kept, write: async () => undefined, remove: async () => undefined }, 0);
  const lines = { field: 'details', restore: (_line: Line, saved: Line) => saved };
  const kind = { lines, wholeDraft, draft: 'ORDER', noun: '', read: async () => answer, create: () => order() };
  const documents = openDocuments<Order>(kind as never, drafts);
  const opened = await openFor<Order, Line>({ kind: kind as never, documents, drafts, coming: new Map() }, '5');
  const found = opened.isSuccess() ? opened.success().data.get().values.details : [];
  expect(found.map((line) => line.product_variant_id)).toEqual(expected);
});

test('a document that is over takes no more operations, and a late change revives no draft', () => {
  const write = jest.fn();
  const open = openDocuments<Order>({ draft: 'ORDER' } as never, {
    write,
    drop: write,
    flush: async () => undefined,
  }).open(order('A'));
  open.close();
  open.change(() => order('B'));
  expect([open.begin('save'), write.mock.calls]).toEqual([false, []]);
});
