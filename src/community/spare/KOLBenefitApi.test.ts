/*
 * Checks the range of days that `getInitTime` returns, with the clock set to dates whose start
 * month is shorter or lies in the previous year.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { syncServerTime } from '@/network/clock/now';
import { KOLBenefitApi } from './KOLBenefitApi';

afterEach(() => {
  // Real timers come first, so that `Date.now()` below is the real time again.
  vi.useRealTimers();
  syncServerTime(Date.now());
});

test.each([
  // Months count from 0. February has no 31st day.
  [new Date(2026, 4, 31, 9), new Date(2026, 1, 28)],
  [new Date(2028, 4, 31, 9), new Date(2028, 1, 29)],
  [new Date(2026, 0, 15, 9), new Date(2025, 9, 15)],
])('returns the last three months on %s', (today, start) => {
  vi.useFakeTimers({ now: today });
  syncServerTime(today.getTime());
  const end = new Date(today.getFullYear(), today.getMonth(), today.getDate(), 23, 59, 59, 999);
  expect(KOLBenefitApi.getInitTime()).toEqual({ start: start.getTime(), end: end.getTime() });
});
