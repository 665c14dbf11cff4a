/*
 * Plays a scrolling list to `whenStill` on fake timers, to check both ways its tasks get run: a
 * pause and a long wait.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { whenStill } from './whenStill';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Rows that come one after the other, each gone again after a while. */
const scroll = (rows: number, gap: number, stay: number) => {
  const seen: number[] = [];
  for (let row = 0; row < rows; row += 1) {
    const callOff = whenStill(() => seen.push(row));
    setTimeout(callOff, stay);
    vi.advanceTimersByTime(gap);
  }
  return seen;
};

test('a fast list asks for nothing until it stands still, and then for all at once', () => {
  const seen = scroll(100, 20, 300);
  expect(seen).toEqual([]);
  vi.advanceTimersByTime(80);
  expect(seen.at(-1)).toBe(99);
  // Rows 89 to 99 are left: older ones were called off within their 300 ms.
  expect(seen.length).toBeLessThan(20);
});

test('what stays under a finger that never rests is asked for all the same', () => {
  // The first batch runs after 500 ms, then 13 rows every 260 ms: 78 in all.
  expect(scroll(100, 20, 1500).length).toBeGreaterThan(40);
});
