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

test.each([
  // One coin is sold at 200, and the other one at 220. With the 100 USDT that the grid has, it gains 120 on an investment of 400.
  ['all values are available', grid, '+120.00 USDT (+30.00%)'],
  ['the amount per level is missing', { ...grid, per_volume: undefined }, undefined],
  ['the balance is missing', { ...grid, base_amount: undefined }, undefined],
  ['its range follows the price', { ...grid, moving_trailing_up_param: '0.01' }, undefined],
])('calculates the profit of a grid at its stop if %s', (_, data, expected) => {
  const record = { hm_order_id: '1', hm_order_type: 'gridV4', base: 'SOL', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: data });
  if (!order?.exchangeGridV4Order) throw new Error('This is no grid');
  const options = { order, grid: order.exchangeGridV4Order, type: ChangeTriggerPriceType.stopProfit };
  const [row] = resultRows({ ...options, price: '220', latest: '150', coin: 'USDT' }, $num);
  expect(row?.value).toBe(expected);
  // No estimate while the grid is paused.
  const paused = { ...order, innerStatus: 'paused' };
  expect(resultRows({ ...options, order: paused, price: '220', latest: '150', coin: 'USDT' }, $num)).toEqual(
    [],
  );
});

test('shows what the user of a copy keeps of the profit at a stop', () => {
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'gridV4',
    base: 'SOL',
    quote: 'USDT',
    status: 'open',
    copy_type: 'copy_trade',
    hm_order_data: { ...grid, share_ratio: '0.1', given_share_profit: '0' },
  });
  if (!order?.exchangeGridV4Order) throw new Error('This is no grid');
  const rows = resultRows(
    {
      order,
      grid: order.exchangeGridV4Order,
      type: ChangeTriggerPriceType.stopProfit,
      price: '220',
      latest: '150',
      coin: 'USDT',
    },
    $num,
  );
  expect(rows.map(({ value }) => value)).toEqual(['+120.00 USDT (+30.00%)', '+108.00 USDT (+27.00%)']);
});
