import { expect, test } from 'vitest';
import { createClock } from './clock';

test('a manual clock moves, and runs its intervals, only when it is shifted', () => {
  const clock = createClock(1000, true);
  const times: number[] = [];
  const stop = clock.every(250, () => times.push(clock.now()));
  clock.shift(200);
  clock.shift(100);
  clock.shift(250);
  stop();
  clock.shift(500);
  // Due at 1250, but it only runs when the clock is shifted. The next one is due 250 later.
  expect(times).toEqual([1300, 1550]);
  expect(clock.now()).toBe(2050);
});
