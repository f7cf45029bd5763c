import { heldNumber, numberFrom, typedNumber } from './numberText';

test.each([
  { name: 'a digit', text: '12', previous: '1', expected: '12' },
  { name: 'a half-typed decimal', text: '12.', previous: '12', expected: '12.' },
  { name: 'a comma as the decimal point', text: '12,', previous: '12', expected: '12.' },
  { name: 'the full stop of a Chinese keyboard', text: '12。', previous: '12', expected: '12.' },
  { name: 'full-width digits', text: '１２．５', previous: '', expected: '12.5' },
  { name: 'a point alone', text: '.', previous: '', expected: '0.' },
  { name: 'leading zeros', text: '05', previous: '0', expected: '5' },
  { name: 'a letter', text: '12a', previous: '12', expected: undefined },
  { name: 'a second point', text: '1.2.', previous: '1.2', expected: undefined },
  { name: 'one decimal too many', text: '1.234', previous: '1.23', expected: undefined },
  { name: 'a deleted digit where there are too many decimals', text: '3.333', previous: '3.3333', expected: '3.333' },
  {
    name: 'a digit in the place of two where there are too many decimals',
    text: '3.335',
    previous: '3.3333',
    expected: undefined,
  },
  { name: 'a minus where there is none', text: '-', previous: '', expected: undefined },
  { name: 'everything deleted', text: '', previous: '12', expected: '' },
  { name: 'pasted with thousands', text: '1,234,567.5', previous: '', expected: '1234567.5' },
  { name: 'pasted thousands without decimals', text: '38,620', previous: '1', expected: '38620' },
  { name: 'pasted thousands over as long a number', text: '1,500', previous: '9876', expected: '1500' },
  { name: 'pasted thousands over the same number', text: '1,500', previous: '1500', expected: '1500' },
  { name: 'a pasted part of one', text: '0,500', previous: '', expected: '0.50' },
  { name: 'pasted money with its unit', text: '￥ 86.40/箱', previous: '', expected: '86.40' },
  { name: 'pasted decimals are rounded', text: '12.999', previous: '', expected: '13.00' },
  { name: 'pasted text without a number', text: '没有。', previous: '', expected: undefined },
  { name: 'a pasted sentence', text: '共 12 箱。', previous: '', expected: '12' },
  { name: 'a pasted number with its factor', text: '1.2 万元', previous: '5', expected: undefined },
  { name: 'a pasted weight', text: '12.5千克', previous: '5', expected: '12.5' },
  { name: 'pasted text with several numbers', text: '3 x 12 瓶', previous: '5', expected: undefined },
  { name: 'two pasted cells of a table', text: '12\t130', previous: '5', expected: undefined },
  { name: 'two pasted cells, one above the other', text: '21 105', previous: '5', expected: undefined },
  { name: 'pasted thousands between blanks', text: '1\u00a0234\u202f567', previous: '5', expected: '1234567' },
  { name: 'a pasted negative number does not become positive', text: '-12', previous: '5', expected: undefined },
  { name: 'a deleted digit in a grouped number', text: '1,23', previous: '1,234', expected: '123' },
])('$name', ({ text, previous, expected }) => {
  expect(typedNumber(text, previous, { precision: 2 })).toBe(expected);
});
test.each([
  ['-', '', '-'],
  ['－１２', '', '-12'],
  ['-.', '-', '-0.'],
  ['1-', '1', undefined],
])('with a sign: %s', (text, previous, expected) => {
  expect(typedNumber(text, previous, { negative: true })).toBe(expected);
});
test.each([
  ['1.', '1', '1.'],
  ['1.5', '1.', undefined],
  ['12.6', '', '13'],
])('whole numbers: %s', (text, previous, expected) => {
  expect(typedNumber(text, previous, { precision: 0 })).toBe(expected);
});
test.each([
  ['12.', '12'],
  ['-', undefined],
  ['-0.', '0'],
  ['', ''],
  ['1.50', '1.50'],
])('%s says %s', (text, expected) => expect(numberFrom(text)).toBe(expected));

test.each([
  ['20.00000000', '20'],
  ['0.62500000', '0.625'],
  ['8.50', '8.50'],
  ['-', '-'],
])('%s, as a service writes it, is shown as %s', (value, expected) => expect(heldNumber(value)).toBe(expected));
