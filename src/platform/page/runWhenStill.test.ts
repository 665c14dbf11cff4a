import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { runWhenStill } from './runWhenStill';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Simulates scrolling: a row appears every `gap` milliseconds, and is removed after `visibleTime`. Returns the rows whose tasks
 * have run.
 */
const scroll = (rows: number, gap: number, visibleTime: number) => {
  const completed: number[] = [];
  for (let row = 0; row < rows; row += 1) {
    const cancel = runWhenStill(() => completed.push(row));
    setTimeout(cancel, visibleTime);
    vi.advanceTimersByTime(gap);
  }
  return completed;
};

test('runs tasks only when a fast list stops, and then together', () => {
  const completed = scroll(100, 20, 300);
  expect(completed).toEqual([]);
  // A list counts as still after 80 ms without new rows.
  vi.advanceTimersByTime(80);
  expect(completed.at(-1)).toBe(99);
  // A row is removed after 300 ms, in which 15 others appear.
  expect(completed.length).toBeLessThan(20);
});

test('runs tasks of rows that stay visible during continuous scrolling', () => {
  // Tasks wait for at most 500 ms.
  expect(scroll(100, 20, 1500).length).toBeGreaterThan(40);
});
