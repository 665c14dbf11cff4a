/*
 * Converts local midnights to server days and back with one fixed offset.
 */
import { expect, test } from 'vitest';
import { fromZoneDay, toZoneDay } from './zoneDays';

test('a date keeps its name where days are asked for with another offset than the calendar had then', () => {
  const midnights = [27, 28, 29, 30, 31].map((date) => new Date(2026, 2, date).getTime());
  // One hour ahead of the local offset on March 27: in Berlin, 60 + 60 = 120.
  const offset = 60 - new Date(2026, 2, 27).getTimezoneOffset();
  const asked = midnights.map((time) => toZoneDay(time, offset));
  expect(new Date(asked[0] ?? 0).getDate()).toBe(26);
  expect(asked.map((time) => fromZoneDay(time, offset))).toEqual(midnights);
});
