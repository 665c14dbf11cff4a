/*
 * Checks the texts of the take-profit and stop-loss of spot grids, from raw records to the
 * finished rows. `stopsOf` returns the take-profit first and the stop-loss second, and the tests
 * rely on that order.
 */
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { spotGridStops } from './stopRows';

/**
 * `isPublished` is set on the converted bot, as it isn't part of the record.
 */
const stopsOf = (hm_order_data: object, { isPublished = false, hm_order_type = 'grid_v5' } = {}) => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type,
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    hm_order_data,
  });
  if (!bot) throw new Error('no order');
  return spotGridStops({ ...bot, isPublished }).map(({ value }) => value);
};

test.each([
  ['grid_v5', /^72,000(\.0+)? · Keep the coins$/],
  ['ig', /^72,000(\.0+)? · Keep the coins$/],
  ['gridShort', /^72,000(\.0+)? · Keep the coins$/],
  ['gridLoan', /^72,000(\.0+)? · Keep the coins · What is left once the loan is paid back$/],
])('the stops of a %s state what happens to its coins, unless they are sold', (type, stopLoss) => {
  // Only the stop-loss keeps the coins. The take-profit sells them, so its text must end after the
  // price.
  const data = {
    profit_stop: 90_000,
    loss_stop: 72_000,
    close_sell_model_profit_stop: 'TO_QUOTE',
    close_sell_model_loss_stop: 'NOT_SELL',
  };
  expect(stopsOf(data, { hm_order_type: type })).toEqual([
    expect.stringMatching(/^90,000(\.0+)?$/),
    expect.stringMatching(stopLoss),
  ]);
});

test('shows no price for a stop of an unknown type', () => {
  // The stop-loss has a type but no price, so it counts as not set instead of unknown.
  const stops = stopsOf({
    profit_stop: 3,
    profit_stop_type: 'drawdown',
    profit_stop_delay: 0,
    loss_stop_type: 'drawdown',
  });
  expect(stops).toEqual(['--', 'Not set']);
});

test('a published grid shows its stops as a copy gets them: amounts as a share of the investment', () => {
  const data = { profit_stop: '500', profit_stop_type: 'profit_amount', total_cost: '10000' };
  const [own, published] = [stopsOf(data), stopsOf(data, { isPublished: true })];
  expect(own[0]).toContain('500');
  // 500 of 10,000 is 5%. The space in the pattern rules out longer numbers such as 15%.
  expect(published[0]).toMatch(/ 5%$/);
});
