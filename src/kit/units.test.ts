import type * as Native from 'react-native';
import type * as Units from './units';
import { unitsOf } from './units';

test.each([
  {
    name: 'a low Android window: the long side decides',
    width: 360,
    height: 640,
    device: 'android',
    sizes: { 20: 17, 60: 48, 100: 80, [-15]: -11 },
  },
  {
    name: 'a high Android window: the short side decides',
    width: 411,
    height: 891,
    device: 'android',
    sizes: { 22: 24, 60: 66, 100: 109 },
  },
  {
    name: 'the same, started sideways',
    width: 891,
    height: 411,
    device: 'android',
    sizes: { 22: 24, 60: 66, 100: 109 },
  },
  { name: 'a tiny window', width: 180, height: 320, device: 'android', sizes: { 60: 31, 10: 6 } },
  {
    name: 'an iPhone with a home indicator',
    width: 375,
    height: 812,
    device: 'tall iPhone',
    sizes: { 60: 60, 20: 20 },
  },
  { name: 'the largest iPhones', width: 428, height: 926, device: 'largest iPhone', sizes: { 20: 22, 60: 67 } },
  { name: 'older iPhones', width: 375, height: 667, device: 'other', sizes: { 20: 17, 60: 50 } },
] as const)('$name', ({ width, height, device, sizes }) => {
  const { scaleSize } = unitsOf({ width, height, device });
  for (const [x, size] of Object.entries(sizes)) expect([x, scaleSize(Number(x))]).toEqual([x, size]);
});
test('fonts follow the system the other way round, so that texts keep their size', () => {
  const fonts = (fontScale: number) => unitsOf({ width: 411, height: 891, device: 'android', fontScale }).scaleFont(40);
  expect([fonts(1), fonts(1.3)]).toEqual([44, 34]);
});
test('an app that is opened in a split screen is as large as in the whole one', () => {
  const sizeIn = (width: number, height: number) => {
    let size = 0;
    jest.isolateModules(() => {
      const screen = { width: 360, height: 780, scale: 3, fontScale: 1 };
      (require('react-native') as typeof Native).Dimensions.set({ screen, window: { ...screen, width, height } });
      size = (require('./units') as typeof Units).scaleSize(100);
    });
    return size;
  };
  expect(sizeIn(360, 380)).toBe(sizeIn(360, 780));
  expect(sizeIn(250, 500)).toBe(sizeIn(250, 780)); // a small window over others: what is in it has to fit
});
