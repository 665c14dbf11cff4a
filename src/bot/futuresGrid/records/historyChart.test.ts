import { expect, test } from 'vitest';
import { chartPoints } from './historyChart';

const spotGrid = { orderType: 'grid_v5', timestamp: 5999, totalCost: 7 };
const futuresGrid = { ...spotGrid, orderType: 'future_grid_v4' };

test('starts with the investment if there is no history', () =>
  expect(chartPoints(undefined, spotGrid)).toMatchObject({
    isEmpty: true,
    // `timestamp` is in milliseconds, `time_block` in seconds.
    sequence: [{ time_block: 5, balance: '7', balancePercent: 0 }],
  }));

/** Return at a point of the chart, as a fraction of the investment. `more` replaces fields of the point. */
const returnOf = (bot: Parameters<typeof chartPoints>[1], more: object = {}) => {
  const point = { time_block: 1, profit: '10', balance: '110', transactions: '2', investment: '50', ...more };
  const chart = { period_type: 1, previous_history_trx: 0, sequence: [point] } as never;
  return chartPoints(chart, bot).sequence[0]?.balancePercent;
};

test('calculates the return from the investment', () => {
  expect(returnOf(spotGrid)).toBe(10 / 50);
  expect(returnOf(futuresGrid)).toBe(10 / 50);
  // If the investment is missing, it is the balance minus the profit.
  expect(returnOf(spotGrid, { investment: undefined })).toBe(10 / 100);
});

test('calculates the return of a grid with locked funds in dollars', () => {
  // Dollar price of the grid's coin at the start. It is now 3.
  const lockedGrid = { ...futuresGrid, locked_order: true, openQuotePrice: 2 };
  const [value, investment] = [110 * 3, (50 + 50) * 2];
  expect(returnOf(lockedGrid, { quote_price: '3', extra_margin: '50' })).toBe(
    (value - investment) / investment,
  );
  // Without the first price, the return is unknown and shown as 0.
  expect(returnOf({ ...lockedGrid, openQuotePrice: 0 }, { quote_price: '3' })).toBe(0);
});
