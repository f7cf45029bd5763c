import { choosable } from './variants';

const options = ['颜色', '尺码'].map((name, at) => ({ id: name, name, position: at + 1 }));
const variants = [
  { option1: '红', option2: 'S' },
  { option1: '蓝', option2: 'M' },
];
test.each([
  { name: 'with nothing chosen', chosen: [], at: 1, value: 'S', expected: true },
  { name: 'a size that the chosen colour lacks', chosen: ['红'], at: 1, value: 'M', expected: false },
  { name: 'another colour in place of the chosen one', chosen: ['红', ''], at: 0, value: '蓝', expected: true },
  { name: 'a colour that the chosen size lacks', chosen: ['', 'M'], at: 0, value: '红', expected: false },
  { name: 'an unknown value', chosen: [], at: 0, value: '绿', expected: false },
])('$name', ({ chosen, at, value, expected }) =>
  expect(choosable(options, variants, chosen, at, value)).toBe(expected),
);
test('without variants nothing can be chosen', () => expect(choosable(options, [], [], 0, '红')).toBe(false));
