import { isAlike } from './equal';

test.each([
  [{ money: '2.50', tag: undefined }, { money: '2.5', tag: false, files: [] }, true],
  [{ lines: [{ count: '3', memo: '' }] }, { lines: [{ count: 3 }] }, true],
  [{ count: '' }, { count: '0' }, false], // an empty count isn't 0
  [{ code: '0071' }, { code: '71' }, false],
  [{ money: '10.00' }, { money: 10 }, true],
  [{ card: '6222021234567890123' }, { card: '6222021234567890124' }, false],
  [{ lines: [{ id: 'a' }] }, { lines: [{ id: 'a' }, { id: 'b' }] }, false],
])('%j says the same as %j: %p', (a, b, expected) => expect(isAlike(a, b)).toBe(expected));
