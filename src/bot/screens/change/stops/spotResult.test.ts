import { expect, test } from 'vitest';
import { $num } from '@/base/texts/numbers';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { resultRows } from './spotResult';

const grid = {
  top: '200',
  bottom: '100',
  row: 3,
  grid_type: 'arithmetic',
  trend: 'long',
  base_amount: '2',
  quote_amount: '100',
  total_cost: '400',
  profit_withdrawn: '0',
  per_volume: '1',
  status: 'running',
};

/** Returns the values at a take-profit price of 220. */
const resultsOf = (data: object, record?: object) => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'gridV4',
    base: 'SOL',
    quote: 'USDT',
    status: 'open',
    hm_order_data: data,
    ...record,
  });
  if (!order?.exchangeGridV4Order) throw new Error('This is no grid');
  const stop = {
    type: ChangeTriggerPriceType.stopProfit,
    price: '220',
    latest: '150',
    coin: 'USDT',
    feeRate: '0.01',
  };
  return resultRows({ order, grid: order.exchangeGridV4Order, ...stop }, $num).map(({ value }) => value);
};

test.each([
  // One coin is sold at 200, and the other one at 220 for a fee of 2.20. With the 100 USDT that the grid has, it gains 117.80 on an
  // investment of 400.
  ['all values are available', grid, '+117.80 USDT (+29.45%)'],
  ['it keeps its coins', { ...grid, close_sell_model_profit_stop: 'NOT_SELL' }, '+120.00 USDT (+30.00%)'],
  ['the amount per level is missing', { ...grid, per_volume: undefined }, undefined],
  ['the balance is missing', { ...grid, base_amount: undefined }, undefined],
  ['its range follows the price', { ...grid, moving_trailing_up_param: '0.01' }, undefined],
])('calculates the profit of a grid at its stop if %s', (_, data, expected) => {
  expect(resultsOf(data)[0]).toBe(expected);
  // No estimate while the grid is paused.
  expect(resultsOf({ ...data, status: 'paused' })).toEqual([]);
});

test('shows what the user of a copy keeps of the profit at a stop', () => {
  const copy = { ...grid, share_ratio: '0.1', given_share_profit: '0' };
  expect(resultsOf(copy, { copy_type: 'copy_trade' })).toEqual([
    '+117.80 USDT (+29.45%)',
    '+106.02 USDT (+26.50%)',
  ]);
});
