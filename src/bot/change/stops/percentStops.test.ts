/*
 * Checks which stops a bot would reach if its investment changed while its profit stayed the same.
 * The records hold stop levels as fractions; the tested function divides the profit by the new
 * investment and compares both in percent. Martingales go through a table, while a grid has its
 * own test, as its stops are read in another way.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { stopsReachedWith } from './percentStops';

/** A bot with an investment of 1,000. */
const botWith = (totalProfit: number, data: object): ExchangeOrder => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'martingale',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { total_invest: '1000', ...data },
  });
  if (!bot?.exchangeMTGOrder) throw new Error('This is no martingale');
  // All of its profit belongs to the open round.
  const profits = { totalProfit, unRealizedProfit: totalProfit };
  // One amount serves both kinds of stop-loss: -100 on an investment of 500 is -20% for the total
  // and for the round.
  return { ...bot, exchangeMTGOrder: { ...bot.exchangeMTGOrder, ...profits } };
};

test('a grid can also reach its secured profit when money is added', () => {
  const data = { total_cost: '1000', loss_stop: '0.05', loss_stop_type: 'profit_ratio' };
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'grid_v5',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: data,
  });
  if (!bot?.exchangeGridV5Order) throw new Error('This is no grid');
  const grid = { ...bot, exchangeGridV5Order: { ...bot.exchangeGridV5Order, totalProfit: 60 } };
  // On 1,000, a profit of 60 is 6% and stays above the secured 5%. On 2,000 it is 3%, which
  // reaches the stop-loss.
  expect([1000, 2000].map((invested) => stopsReachedWith(invested, grid))).toEqual([[], ['stopLoss']]);
});

test.each([
  // A loss of 10% becomes one of 20%, and then of 14.3%.
  [-100, { stop_loss_percentage: '-0.15' }, 500, ['stopLoss']],
  [-100, { stop_loss_percentage: '-0.15' }, 700, []],
  [-100, { unrealized_stop_loss_percentage: '-0.15' }, 500, ['stopLoss']],
  // A secured profit of 5%: 6% become 3%.
  [60, { stop_loss_percentage: '0.05' }, 2000, ['stopLoss']],
  [60, { stop_profit_percentage: '0.1' }, 500, ['takeProfit']],
  [60, {}, 500, []],
  [Number.NaN, { stop_loss_percentage: '-0.15' }, 500, []],
])('with a profit of %d and %j, an investment of %d reaches %j', (profit, stops, invested, reached) => {
  expect(stopsReachedWith(invested, botWith(profit, stops))).toEqual(reached);
});
