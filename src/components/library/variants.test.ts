import { choosable } from './variants';

const options = ['颜色', '尺码'].map((name, at) => ({ id: name, name, position: at + 1 }));
const variants = [
  { option1: '红', option2: 'S' },
  { option1: '蓝', option2: 'M' },
];
test.each([
  ['with nothing chosen', [], 1, 'S', true],
  ['a size that the chosen colour lacks', ['红'], 1, 'M', false],
  ['another colour in place of the chosen one', ['红', ''], 0, '蓝', true],
  ['a colour that the chosen size lacks', ['', 'M'], 0, '红', false],
  ['an unknown value', [], 0, '绿', false],
])('%s', (_, chosen, at, value, expected) => expect(choosable(options, variants, chosen, at, value)).toBe(expected));
test('without variants nothing can be chosen', () => expect(choosable(options, [], [], 0, '红')).toBe(false));
