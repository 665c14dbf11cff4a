import { expect, test } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { intervalText } from './intervals';
import { getRecurringRequest } from './recurringPurchase';
import { getSplitOrderRequest, partsOf, type SplitOrderForm } from './splitOrder';
import { getTrailingStopRequest, parseStopLimitRequest } from './waitingOrders';

const symbol = pairForTests('BTC/USDT', { amount: 4, limit: { cost: { min: '10' } } });
/** The balance is exactly enough to buy or sell 2 BTC at 100 USDT. */
const order = { symbol, side: 'buy' as const, amount: '2', baseAvailable: '2', quoteAvailable: '200' };
const stopLimit = { ...order, trigger: '99.5', price: '100', latest: '90' };
const trailing = { ...order, price: '100', trailingPercent: '5', latest: '90' };
/** Texts aren't loaded in this test, so messages are text ids. */
const errorWith = (message: string) => expect.objectContaining({ message });

test('builds the request for a stop-limit order', () => {
  expect(parseStopLimitRequest(stopLimit)).toMatchObject({
    stop: '99.5',
    limit: '100',
    // Here, `price` is the latest price.
    customParam: { side: 'buy', type: 'stopLimit', price: '90', amount: 2 },
  });
});

test.each([
  [{ trigger: '', price: '' }, 'trailing_stop_limit_error_input_trigger_price'],
  [{ price: '' }, 'trade_error_input_price'],
  [{ amount: '' }, 'trade_error_input_quantity'],
  [{ amount: '0.05' }, 'trade_error_low_amount'],
  [{ price: '100.01' }, 'trade_error_balance_not_enough'],
  [{ latest: '' }, 'grid_error_no_price'],
  [{ side: 'sell' as const, amount: '2.1' }, 'trade_error_balance_not_enough'],
])('rejects a stop-limit order with %j', (change, message) => {
  expect(() => parseStopLimitRequest({ ...stopLimit, ...change })).toThrow(errorWith(message));
});

test('builds the request for a trailing take-profit with new or existing coins', () => {
  const sent = { trigger: '100.00', amount: '2.0000', trailing_percentage: '0.05' };
  // `buy` is the price at which the bot buys the coins first, or 0 for existing ones.
  expect(getTrailingStopRequest(trailing)).toMatchObject({ ...sent, buy: '100.00' });
  expect(getTrailingStopRequest({ ...trailing, side: 'sell' })).toMatchObject({ ...sent, buy: '0' });
  // 0.1 × 100 is enough for the purchase, but 0.1 × 95 is not enough for the sale.
  expect(() => getTrailingStopRequest({ ...trailing, amount: '0.1' })).toThrow(
    errorWith('trade_error_low_amount'),
  );
  // Existing coins are sold after a rise to the trigger of 100, which the latest price has already passed.
  expect(() => getTrailingStopRequest({ ...trailing, side: 'sell', latest: '101' })).toThrow(
    errorWith('trailing_trigger_above_price'),
  );
  expect(() => getTrailingStopRequest({ ...trailing, trailingPercent: '100' })).toThrow(
    errorWith('trade_error_trailing_percent_high'),
  );
});

/** 20 purchases of 10 USDT each, one every 600 seconds. */
const parts: SplitOrderForm = {
  symbol,
  side: 'buy',
  amount: '10',
  count: '20',
  interval: '600',
  available: '200',
};
test('builds the request for an order in parts', () => {
  expect(getSplitOrderRequest(parts)).toMatchObject({ interval: 600, total_times: 20, total_volume: '200' });
  expect(() => getSplitOrderRequest({ ...parts, available: '199.99' })).toThrow(
    errorWith('gridPro_err_not_enough_balance'),
  );
  expect(() => getSplitOrderRequest({ ...parts, side: 'sell', amount: '', count: '' })).toThrow(
    errorWith('trade_error_input_pre_sell_count'),
  );
});

test('divides the total amount of an existing order among the parts of a new one', () => {
  const large = { side: 'sell', totalTimes: 20, interval: 10, totalVolume: 0.5 };
  expect(partsOf(symbol, large)).toEqual({ side: 'sell', amount: '0.025', count: '20', interval: '10' });
});

test('splits each recurring purchase among several coins', () => {
  const coins = ['BTC', 'ETH', 'SOL'].map((base, i) => ({ key: `${base}/USDT`, percent: i ? '30' : '40' }));
  const plan = { symbol, amount: '25.5', interval: '3600', priceLimit: '' };
  expect(getRecurringRequest({ ...plan, coins })).toMatchObject({
    coins: [
      { base: 'BTC', interval: 3600, per_volume: '10.2' },
      { base: 'ETH', per_volume: '7.65' },
      { base: 'SOL', per_volume: '7.65' },
    ],
  });
  /** Settings of a single coin, which replace those of the plan. */
  const own = { 'ETH/USDT': { interval: '600', priceLimit: '2000' } };
  expect(getRecurringRequest({ ...plan, coins, own })).toMatchObject({
    coins: [{ interval: 3600 }, { interval: 600, price_limit: '2000' }, { price_limit: undefined }],
  });
  expect(getRecurringRequest(plan)).toMatchObject({ base: 'BTC', per_volume: '25.5' });
  // 10 minutes, 12 hours, one week and two weeks.
  expect([600, 43_200, 604_800, 1_209_600].map(intervalText)).toEqual([
    'bot_interval_minutes',
    'bot_interval_hours',
    'bot_interval_weeks',
    'bot_interval_weeks',
  ]);
});
