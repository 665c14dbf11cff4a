import { expect, test } from 'vitest';
import { ladderRows, previewRows } from './ladder';
import { plannedOrders } from './plannedOrders';

test('calculates the planned orders of a round', () => {
  // Each safety order is 10% below the last one. The sizes are 1 + 1 + 2 shares of 100.
  const steps = { priceScale: '10', safetyOrders: '2', volumeScale: '2', invest: '400' };
  const rows = previewRows(plannedOrders(steps, 100), 'long');
  expect(rows).toMatchObject([
    { price: 100, filled_value: 100, avgDealPrice: 100 },
    { price: 90, filled_value: 100 },
    { price: 81, filled_value: 200 },
  ]);
  // Orders with a negative price are omitted.
  expect(plannedOrders({ ...steps, priceScaleType: 'fixed_num', priceScale: '60' }, 100)).toHaveLength(2);
  // The bot buys only within its price range, and waits until the price enters it at 95. The next order is 10% lower, and the third one
  // would be below the range.
  const range = { stopScalingPrice: '95', stopScalingPriceBottom: '80' };
  expect(plannedOrders({ ...steps, ...range }, 100).map(({ open_price }) => open_price)).toEqual([
    '95',
    '85.5',
  ]);
  // Adds rows for the current price and the liquidation price.
  const around = { from: 'detail', currentPrice: 95, estimateLiquidationPrice: '80' } as const;
  expect(ladderRows(rows, around).map(({ price }) => price)).toEqual([100, 95, 90, 81, 80]);
});
