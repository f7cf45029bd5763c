import { getDayInChinese } from './lunar';

test.each([
  { year: 2020, month: 1, day: 25, name: '初一' },
  { year: 2024, month: 2, day: 9, name: '三十' },
  { year: 2024, month: 2, day: 10, name: '初一' },
  { year: 2024, month: 2, day: 19, name: '初十' },
  { year: 2024, month: 2, day: 20, name: '十一' },
  { year: 2024, month: 2, day: 29, name: '二十' },
  { year: 2024, month: 3, day: 1, name: '廿一' },
  { year: 2025, month: 7, day: 25, name: '初一' }, // a leap month
  { year: 2027, month: 2, day: 5, name: '廿九' },
  { year: 2027, month: 2, day: 6, name: '初一' }, // the new moon comes four minutes before midnight
  { year: 2030, month: 2, day: 3, name: '初一' },
  { year: 2019, month: 12, day: 31, name: '' },
])('$year-$month-$day is $name', ({ year, month, day, name }) =>
  expect(getDayInChinese(new Date(year, month - 1, day))).toBe(name),
);
