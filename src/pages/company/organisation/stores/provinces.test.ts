import { divisions } from './provinces';

const names = new Map(
  divisions.flatMap(({ code, name, children = [] }) => [
    [code, name] as const,
    ...children.map((city) => [city.code, city.name] as const),
  ]),
);
test.each([
  ['330000', '浙江省'],
  ['330100', '杭州市'],
  ['341800', '宣城市'], // behind a number that is no longer given
  ['429006', '天门市'], // a county of the province's own
  ['659012', '白杨市'],
  ['810000', '香港特别行政区'],
])('%s is %s', (code, name) => expect(names.get(code)).toBe(name));
test('no code stands for two places', () =>
  expect(names.size).toBe(divisions.reduce((sum, { children = [] }) => sum + 1 + children.length, 0)));
