import type { User } from '@/core/rights/user';
import type { Doc, Line, Operation } from '../description';

const user: User = {
  locationId: '7',
  locationName: '店',
  workplace: 'COMMON',
  centreId: '',
  repliesToStores: false,
  chain: true,
  rights: {},
  settings: {},
  scope: {},
};
const now = new Date('2024-05-02T09:05:07');
interface Sending<D extends Doc> {
  lines: { field: string };
  create(by: User, at: Date): object;
  toBody(document: D, sending: { operation: string; now: Date; user: User }): object;
  operations: Record<string, Pick<Operation<D>, 'label' | 'objections'>>;
}

/** For the test of a kind: what the server gets of a document with this header and these lines, on May 2nd, 09:05:07. */
export function testSentBodies<D extends Doc>(
  kind: Sending<D>,
  cases: readonly [operation: string, header: Partial<NoInfer<D>>, lines: readonly Line[], sent: object][],
): void {
  const documentWith = (header: object, lines: readonly object[]) =>
    ({ ...header, [kind.lines.field]: lines }) as Doc as D;
  test.each(cases)('%s sends %j', (operation, header, lines, sent) => {
    const document = documentWith({ ...kind.create(user, now), ...header }, lines);
    expect(kind.toBody(document, { operation, now, user })).toMatchObject(sent);
  });
  const answer = documentWith({}, [{ product_variant_id: 'A', deleted: true }]);
  const objections = Object.values(kind.operations).flatMap((operation) => operation.objections ?? []);
  const nextOperations = objections.flatMap(
    (findObjection) => findObjection({ answer }, answer)?.fix?.nextOperation ?? [],
  );
  if (nextOperations.length)
    test('what deleted goods stopped goes on with an operation that exists', () =>
      expect(Object.keys(kind.operations)).toEqual(expect.arrayContaining(nextOperations)));
}
