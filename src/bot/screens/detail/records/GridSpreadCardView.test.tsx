/*
 * Checks the text that stands in for a missing sale, for a purchase of 1 coin by spot and futures
 * grids. Each case adds its own order data to a minimal running bot, which passes through
 * `convertToExchangeOrder` before the text is requested.
 */
import { expect, test } from 'vitest';
import type { Trade } from '@/bot/detail/records/trades';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTobeSoldText } from './missingTrade';

test.each([
  ['grid_v5', { base_amount: '0.999' }, 'To be sold'],
  // A new range has sold them without a pair.
  ['grid_v5', { base_amount: '0' }, '--'],
  ['future_grid_v4', { position: '2', trend: 'long' }, 'To be sold'],
  ['future_grid_v4', { position: '0', trend: 'long' }, '--'],
  ['future_grid_v4', { position: '0', trend: 'no_trend' }, 'To be sold'],
  // The purchase has reduced the position.
  ['future_grid_v4', { position: '-2', trend: 'short' }, '--'],
])('the sale of a coin that a %s with %j has bought reads "%s"', (hm_order_type, data, text) => {
  // Fields shared by all cases. The type sits on the outer record, while the data of a case goes
  // into `hm_order_data`.
  const record = { hm_order_id: '1', hm_order_type, base: 'ETH', quote: 'USDT', status: 'open' };
  const bot = convertToExchangeOrder({ ...record, hm_order_data: { status: 'running', ...data } });
  // Only the amount is filled in. It is what the holdings are compared with: 0.999 of 1 still
  // counts as waiting to be sold, 0 doesn't.
  const buy = { amount: '1' } as Trade;
  expect(getTobeSoldText(bot as ExchangeOrder, { buy, profit: '0' })).toBe(text);
});
