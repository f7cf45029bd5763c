import type { StaffAdditionalPermission } from '../store/staff';
import { exceeds, type Limit, type Limits } from './limits';

const dates = (staff_permission_date: StaffAdditionalPermission['staff_permission_date'], more = {}): Limits => ({
  staff_additional_permission: { staff_permission_date, ...more },
});
const days = (date_setting_count: number) => dates('day', { date_setting_count });
const rate = (max_single_discount?: string): Limits => ({ max_single_discount, max_single_discount_type: 'RATE' });
test.each<[string, Limit, Limits, Limits, boolean]>([
  ['whoever is not limited gives everything', 'dates', {}, dates('unlimited'), false],
  ['a month has no unlimited', 'dates', dates('this_month'), dates('unlimited'), true],
  ['this month lies in this year', 'dates', dates('this_year'), dates('this_month'), false],
  ['any single day may lie before this month', 'dates', dates('this_month'), days(1), true],
  ['three days have no week', 'dates', days(3), days(7), true],
  [
    'twelve months are a year',
    'dates',
    dates('month', { date_setting_count: 12 }),
    dates('year', { date_setting_count: 1 }),
    false,
  ],
  [
    'a later beginning',
    'dates',
    dates('custom', { start_datetime: '2026-01-01 00:00:00' }),
    dates('custom', { start_datetime: '2026-02-01' }),
    false,
  ],
  [
    'an earlier beginning',
    'dates',
    dates('custom', { start_datetime: '2026-01-01' }),
    dates('custom', { start_datetime: '2025-12-31' }),
    true,
  ],
  ['5 % off has no 90 %', 'single', rate('9.5'), rate('1'), true],
  ['5 % off has 3 %', 'single', rate('9.5'), rate('9.7'), false],
  ['a limit has no missing one', 'single', rate('9.5'), rate(), true],
  ['no limit has one', 'single', rate(''), rate('1'), false],
])('%s', (_, which, own, given, refused) => {
  expect(exceeds(own, given, which)).toBe(refused);
});
test('what somebody above has given stays', () => {
  expect(exceeds(days(1), dates('unlimited'), 'dates', dates('unlimited'))).toBe(false);
  expect(exceeds(rate('9.5'), rate('1.0'), 'single', rate('1'))).toBe(false);
});
