/*
 * Checks the list of months and the limits of a month, using local times as the tested code does.
 */
import { expect, test } from 'vitest';
import { monthsUntil } from './months';
import { monthRange } from './recordFilter';

// The first month is June 2025.
test.each([
  [
    'includes a month as soon as it has started',
    new Date(2025, 7, 1, 0, 0, 1),
    ['2025-06', '2025-07', '2025-08'],
  ],
  ["is empty if the phone's clock is before the first month", new Date(2025, 4, 31), []],
])('%s', (_, now, months) => expect(monthsUntil(now.getTime())).toEqual(months));

// `Date` counts months from 0, so 11 is December and the next month is in 2027.
test('a month ends right before the next one, also at the end of a year', () => {
  expect(monthRange('2026-12')).toEqual({
    start_time: new Date(2026, 11, 1).getTime(),
    end_time: new Date(2027, 0, 1).getTime() - 1,
  });
});
