import { expect, test } from 'vitest';
import { queryGridV3MaxCount } from './allowedCount';

test.each([
  ['vip0', 250],
  ['vip1', 500],
  // While the level is unknown, users with a higher one must not be limited.
  [undefined, 1000],
])('users with the VIP level %s can choose up to %i price levels', (vipLevel, maxCount) => {
  expect(queryGridV3MaxCount(vipLevel, 'grid', {}, 'gridLeverage')).toBe(maxCount);
});
