/*
 * Checks the helpers for lock-fund grids: telling them from other bots, comparing their coin
 * balances, thinning out a list of points, splitting a grid's value between its coins and filling
 * a bar of thirds. Bots and charts are built from records in the server's format by the app's own
 * converters, so a change in those can make these tests fail, too.
 */
import { expect, test } from 'vitest';
import { queryGridProBalanceSequenceHandle } from '@/bot/detail/balanceChart';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { isLockFund } from './checkIsGridV4Eb';
import { getCoinHoldingInfo, getEvenlyDistributedData, holdingShares } from './coinHolding';
import { thirdsOf } from './probabilities';

const grid = (hm_order_type: string, data: object) => {
  const base = { hm_order_id: '1', hm_order_type, base: 'ETH', quote: 'USDT', status: 'open' };
  // `data` is spread last, so a test can override the running status.
  const order = convertToExchangeOrder({ ...base, hm_order_data: { status: 'running', ...data } });
  // Stops a test whose record was rejected before it compares anything, and narrows the type for
  // the callers.
  if (!order) throw new Error('It is no bot');
  return order;
};

// Lock-fund grids run for long, and their coin balance is part of the result. Servers call the category "eb".
test.each([
  ['gridV4', 'eb', true],
  ['grid_v5', 'eb', true],
  ['grid_v5', '', false],
  ['gridV3', 'eb', false],
])('checks whether a %s of the category "%s" is a lock-fund grid: %s', (type, cate_type, isExpected) => {
  expect(isLockFund(grid(type, { cate_type }))).toBe(isExpected);
});

test('returns the current and initial balances of a grid, and undefined for other bots', () => {
  const data = {
    base_amount: '0.3',
    open_base_amount: '0.1',
    quote_amount: '200',
    open_quote_amount: '500',
    open_price: '1500',
  };
  expect(getCoinHoldingInfo(grid('grid_v5', data))).toEqual({
    base: { currentAmount: 0.3, initAmount: 0.1, coin: 'ETH', changed: 0.2 },
    quote: { currentAmount: 200, initAmount: 500, coin: 'USDT', changed: -300 },
    initBasePrice: 1500,
  });
  expect(getCoinHoldingInfo(grid('martingale', data))).toBeUndefined();
});

// For 31 points and 10 selected ones, the step is 30 / 9 = 3.33, so the third index is 6.67,
// rounded to 7. A list that is shorter than the count is returned whole.
test.each([
  [31, 10, [0, 3, 7, 10, 13, 17, 20, 23, 27, 30]],
  [9, 4, [0, 3, 5, 8]],
  [3, 4, [0, 1, 2]],
])('from %i points, selects %i at equal distances', (length, count, selected) => {
  const points = Array.from({ length }, (_, i) => i);
  expect(getEvenlyDistributedData(points, count)).toEqual(selected);
});

test('calculates the distribution of the value only for points with amounts', () => {
  const time = Date.UTC(2026, 5, 1);
  // Only the amounts and the price matter here, but the chart omits `quote_amount` without `balance_in_usdt`.
  const amounts = { profit: '1', balance_in_usdt: '1', base_amount: '2', quote_amount: '300', price: '50' };
  const points = [
    { timestamp: time, ...amounts },
    // Without amounts or a price, there is no distribution.
    { timestamp: time + 1000, profit: '1', price: '50' },
    { timestamp: time + 2000, ...amounts, price: '0' },
  ];
  // The points have milliseconds, but the chart counts in seconds, hence the division by 1000 in
  // the expected time.
  const chart = queryGridProBalanceSequenceHandle(points, 'grid_v5');
  // 2 coins at 50 are worth 100 of the total 400.
  expect(holdingShares(chart)).toEqual([{ time: time / 1000, base: 0.25 }]);
});

test.each([
  [0, [0, 0, 0], 'low'],
  [100 / 3, [1, 0, 0], 'low'],
  [50, [1, 0.5, 0], 'middle'],
  [100, [1, 1, 1], 'high'],
])('a probability of %d % fills the thirds of a bar by %j, up to the %s one', (percent, fills, end) => {
  const thirds = thirdsOf(percent);
  // Rounded to nine digits, as thirds of a percentage are not exact in floating point.
  expect(thirds.map(({ fill }) => Number(fill.toFixed(9)))).toEqual(fills);
  // 50 % fills 1.5 thirds, which rounds up to the second part. At 0 %, nothing is filled, but the
  // first part still has the pointer.
  expect(thirds.find(({ isEnd }) => isEnd)?.key).toBe(end);
});
