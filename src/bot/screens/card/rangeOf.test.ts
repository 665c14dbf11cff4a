import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { rangeOf } from './rangeOf';

test.each([
  // Only hedges can have two ranges. Any other grid has one, whatever its number of levels (`row`).
  ['FUTURES_MOON', 1],
  // Fully hedged grids never trade, so they have no range chart.
  ['FULLY_HEDGING', undefined],
])('the range chart of a %s grid contains this number of ranges: %s', (cate_type, count) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { top: '90000', bottom: '50000', row: 20, trend: 'short', cate_type },
  });
  expect(bot && rangeOf(bot)?.grids.length).toBe(count);
});

test.each([
  ['trades', {}, false],
  ['is paused', { status: 'paused' }, true],
  ['waits for its trigger price', { condition: '70000', condition_triggered: false }, true],
  ['waits for the limit price of its stop', { tpsl_close_pending: true }, true],
  ['has ended', {}, true, 'closed'],
])('a grid that %s has orders in its range chart, or none', (_, data, isIdle, status = 'open') => {
  const bot = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_grid_v4',
    base: 'BTC.PERP',
    quote: 'USDT',
    status,
    hm_order_data: { top: '90000', bottom: '50000', row: 20, trend: 'long', status: 'running', ...data },
  });
  expect(bot && rangeOf(bot)?.isIdle).toBe(isIdle);
});
