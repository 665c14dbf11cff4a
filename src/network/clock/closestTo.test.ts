import { expect, test } from 'vitest';
import { closestTo } from './closestTo';

test.each([
  // Of two equally close times, the first is returned.
  [[-110, 110], -110],
  [[-60, 120], -60],
  [[-90, 30], 30],
  [[], undefined],
])('of the offsets %j, returns %s', (times, nearest) => {
  const dated = times.map((time) => ({ time: 1000 + time }));
  expect(closestTo(1000, dated)?.time).toBe(nearest === undefined ? undefined : 1000 + nearest);
});
