import { waitingOn, weeksOf } from './month';

test('a month begins on its weekday and ends with its last day', () => {
  const weeks = weeksOf(2026, 11).map((week) => week.map((day) => day?.getDate() ?? 0));
  expect(weeks).toHaveLength(5);
  expect(weeks[0]).toEqual([0, 0, 1, 2, 3, 4, 5]);
  expect(weeks[4]).toEqual([27, 28, 29, 30, 31, 0, 0]);
});
test('guests who sit already are counted no more', () => {
  const reserve_list = ['TABLE_OPENED', 'OVERDUE', 'TABLE_NOT_OPENED'].map((reserve_state) => ({ reserve_state }));
  const days = [{ date_time: '2026-12-24 00:00:00', reserve_list }];
  expect([waitingOn('2026-12-24', days), waitingOn('2026-12-25', days)]).toEqual([2, 0]);
});
