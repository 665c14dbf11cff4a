/*
 * Exercises the path from a filled form to a request. Rows of the first test spread a change over
 * a valid base form and expect the matching message. Validation stops at the first problem, in the
 * order coins, orders, trailing, stops, spending, so the other fields must stay valid for a row to
 * reach its own check. The second test covers conversion.
 */
import { expect, test } from 'vitest';
import { martingaleForTests as form } from './martingaleForTests';
import { getMartingaleRequest } from './request';
import type { MartingaleForm } from './spotForm';

// Many values sit just outside a limit. A step of 0.1 is 0.001 as a fraction, which equals the
// general minimum but is below the 0.005 of `smart_trade`; 50.1 is 0.501, above 0.5.
test.each<[Partial<MartingaleForm>, string]>([
  [{ coins: [] }, 'martingale_choose_coin'],
  [{ priceScale: '0.09' }, 'martingale_step_small'],
  // This type waits until the price reverses, and requires larger steps.
  [{ priceScale: '0.1', subType: 'smart_trade' }, 'martingale_step_small'],
  [{ priceScale: '50.1' }, 'martingale_step_large'],
  [{ safetyOrders: '1.5' }, 'martingale_safety_orders_range'],
  [{ volumeScale: '0' }, 'martingale_volume_scale'],
  [{ takeProfit: '' }, 'martingale_take_profit_missing'],
  // Both trades of a round cost slightly more than 0.1 % together.
  [{ takeProfit: '0.1', feeRate: 0.0005 }, 'bot_profit_below_fees'],
  // The take-profit of each order in a table is checked, too.
  [
    { table: [{ price_scale: '0', shares: '1', tp: '0.01' }], takeProfit: '1', feeRate: 0.0005 },
    'bot_profit_below_fees',
  ],
  [{ feeRate: '' }, 'grid_error_no_fee'],
  [{ takeProfitTrailing: '0.05' }, 'martingale_trailing_small'],
  [{ table: [{ price_scale: '0', shares: '0' }] }, 'martingale_table_shares'],
  [{ stopScalingPrice: '5', stopScalingPriceBottom: '5' }, 'trade_bottom_need_lower_than_high'],
  [{ stopLoss: '0.05', feeRate: 0.0005 }, 'sr_stop_loss_within_fees'],
  [{ unrealizedStopLoss: '100' }, 'sr_stop_loss_all'],
  [{ invest: '199.99' }, 'trade_error_low_cost'],
  [{ invest: '200.01' }, 'trade_error_balance_not_enough'],
])('a martingale with %j is rejected: %s', (change, message) => {
  // Matches the whole message, whereas a plain string given to `toThrow` would also accept a
  // longer message that contains it.
  expect(() => getMartingaleRequest({ ...form, ...change })).toThrow(expect.objectContaining({ message }));
});

test('sends percentages as fractions, and omits values that are not set', () => {
  const table = [
    { price_scale: '0', shares: '1', tp: '1' },
    { price_scale: '2.5', shares: '2', tp: '0.5' },
  ];
  const request = getMartingaleRequest({ ...form, table, unrealizedStopLoss: '20', condition: '' });
  expect(request).toMatchObject({ total_invest: '200', unrealized_stop_loss_percentage: '-0.2' });
  expect(request.stop_loss_percentage).toBeUndefined();
  const [coin] = request.coins;
  // For a table, this includes the first order.
  expect(coin?.safety_orders).toBe(2);
  expect(coin?.condition).toBeUndefined();
  // Shares stay as they are because they are weights: 1 and 2 stand for a third and two thirds.
  expect(coin?.price_scale_param).toEqual({
    data: [
      { price_scale: '0', shares: '1', tp: '0.01' },
      { price_scale: '0.025', shares: '2', tp: '0.005' },
    ],
  });
});
