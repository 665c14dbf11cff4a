import { expect, test } from 'vitest';
import { filterAIOptions } from './suggestions';

test.each([
  // From a bonus of 300 on, the maximum leverage is 5. Above 100, it is 10.
  ['300', [5]],
  ['150', [5, 10]],
  ['100', [5, 10, 20]],
])('an unused bonus of %s allows the leverages %o', (bonus_amount, allowed) => {
  const options = [5, 10, 20].map((leverage) => ({ leverage, low: '1', high: '2', grid_count: 5 }));
  const filtered = filterAIOptions({ strategy_id: 'a', options }, { status: 'un_use', bonus_amount });
  expect(filtered.options.map(({ leverage }) => leverage)).toEqual(allowed);
});
