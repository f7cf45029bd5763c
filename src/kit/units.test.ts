import { unitsOf } from './units';

test.each([
  ['a low Android window: the long side decides', 360, 640, 'android', { 20: 17, 60: 48, 100: 80, [-15]: -11 }],
  ['a high Android window: the short side decides', 411, 891, 'android', { 22: 24, 60: 66, 100: 109 }],
  ['the same, started sideways', 891, 411, 'android', { 22: 24, 60: 66, 100: 109 }],
  ['a tiny window', 180, 320, 'android', { 60: 31, 10: 6 }],
  ['an iPhone with a home indicator', 375, 812, 'tall iPhone', { 60: 60, 20: 20 }],
  ['the largest iPhones', 428, 926, 'largest iPhone', { 20: 22, 60: 67 }],
  ['older iPhones', 375, 667, 'other', { 20: 17, 60: 50 }],
] as const)('%s', (_, width, height, device, sizes) => {
  const { scaleSize } = unitsOf({ width, height, device });
  for (const [x, size] of Object.entries(sizes)) expect([x, scaleSize(Number(x))]).toEqual([x, size]);
});
test('fonts follow the system the other way round, so that texts keep their size', () => {
  const fonts = (fontScale: number) => unitsOf({ width: 411, height: 891, device: 'android', fontScale }).scaleFont(40);
  expect([fonts(1), fonts(1.3)]).toEqual([44, 34]);
});
