import { expect, test } from 'vitest';
import { safetyOrderRows } from './safetyOrders';

// The risk is high if the first order invests 1/100 or more immediately. With 7 safety orders and the scale 2, it invests 1/128
// (1 + 1 + 2 + … + 64 = 128), which is medium.
test.each([
  ['2', ['1/2', '1/4', '1/8'], 'medium'],
  // The default scale.
  ['', ['1/2', '1/4', '1/8'], 'medium'],
  ['1.5', ['1/2', '1/3.5', '1/5.7'], 'high'],
  ['1', ['1/2', '1/3', '1/4'], 'high'],
])(
  'with the scale %s, the first order is %j of the investment, and 7 safety orders have a %s risk',
  (scale, parts, riskOfLast) => {
    // One row for each number of safety orders, up to 7.
    const rows = safetyOrderRows(scale, 7);
    expect(rows.slice(0, 3).map(({ initialBuy }) => initialBuy)).toEqual(parts);
    expect(rows.at(-1)?.riskLevel).toBe(riskOfLast);
  },
);
