/*
 * Tries the form check on a short grid with valid stops, then with stops already passed.
 */
import { expect, test } from 'vitest';
import { checkTakeProfitAndStopLost } from './stopPriceChecks';

test('a short grid needs a take-profit below the price, and a stop-loss above its range', () => {
  const grid = { trend: 'short', currentPrice: 150, bottom: 100, top: 200 };
  expect(checkTakeProfitAndStopLost({ ...grid, takeProfit: 90, stopLoss: 210 })).toBeUndefined();
  // Both 120 here and the take-profit of 160 below pass the range comparison; only the current
  // price, 150, rejects them.
  expect(checkTakeProfitAndStopLost({ ...grid, takeProfit: 90, stopLoss: 120 })).toBe(
    'grid_bearish_stop_loss_error_2',
  );
  expect(checkTakeProfitAndStopLost({ ...grid, takeProfit: 160 })).toBe('grid_bearish_take_profit_error_2');
});
