import { keyborderNumberChange } from './amountKeys';

test.each<[old: string, key: string, next: string | undefined]>([
  ['', '5', '5'],
  ['', '.', '0.'],
  ['', '0', '0'],
  ['0', '0', undefined],
  ['0', '7', '7'],
  ['0.', '0', '0.0'],
  ['0.0', '0', undefined],
  ['0.0', '5', '0.05'],
  ['5', '.', '5.'],
  ['5.', '.', undefined],
  ['5.', 'back', '5'],
  ['5.5', '0', '5.50'],
  ['5.55', '5', undefined],
  ['5.55', 'back', '5.5'],
  ['5', 'back', '0'],
  ['12', 'C', '0'],
  ['99999999', '.', '99999999.'],
])('%s and the key %s', (oldValue, inputVal, next) => {
  expect(keyborderNumberChange({ oldValue, inputVal, decimal: 2 })).toBe(next);
});
