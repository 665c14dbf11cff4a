import { expect, test } from 'vitest';
import type { JsonObject } from '../../../sandbox/market/wire';
import { btc, drawnProfit, grid, lite, startExchange } from './botExchangeForTests';

/** Take-profit and stop-loss of a one-click position. */
const guards = (profit: object, loss: object) => JSON.stringify({ profit, loss });
/** A stop-loss that is too far away to be reached. */
const quiet = { mode: 'simple_rate', details: [{ value: '-0.9' }] };

/** Bots with price changes, the last of which causes the resulting state. */
const ends: [name: string, type: string, request: JsonObject, factors: number[], after: object][] = [
  [
    'closes a long grid at its stop-loss',
    'future_grid_v4',
    { ...grid, trend: 'long', quote_investment: '3000', loss_stop: '64000' },
    [0.98, 0.9],
    { status: 'canceled', reason: 'loss_stop' },
  ],
  [
    'closes a short grid at its profit-based stop',
    'future_grid_v4',
    {
      ...grid,
      trend: 'short',
      quote_investment: '3000',
      profit_stop: '0.04',
      profit_stop_type: 'profit_ratio',
    },
    [0.99, 0.95],
    { reason: 'profit_stop' },
  ],
  [
    'liquidates a grid',
    'future_grid_v4',
    { ...grid, trend: 'long', leverage: '10', quote_investment: '3000' },
    [0.75],
    { reason: 'force_liquidation' },
  ],
  [
    'closes a hedge at the total profit',
    'future_hedge_grid',
    {
      ...btc,
      profit_stop: '100',
      profit_stop_type: 'profit_amount',
      long: { ...grid, quote_investment: '2000' },
      short: { ...grid, quote_investment: '500' },
    },
    [1.01, 1.08],
    { reason: 'profit_stop' },
  ],
  [
    'closes a short position at its return',
    'futures_lite',
    // With a leverage of 10, a return of 30% is reached after a price change of 3%.
    { ...lite, tp_sl_params: guards({ mode: 'simple_rate', details: [{ value: '0.3' }] }, quiet) },
    [0.975, 0.99],
    { reason: 'profit_stop' },
  ],
  [
    'closes a short position after a reversal',
    'futures_lite',
    { ...lite, tp_sl_params: guards({ mode: 'simple_trailing', trailing: { draw_down: '0.02' } }, quiet) },
    [0.95, 1.01, 1.015],
    { reason: 'profit_stop' },
  ],
  // Smart trades end with the reason of their position, which has another name for a liquidation than grids.
  ['liquidates a position', 'futures_smart_trade', lite, [1.1], { reason: 'TAKEOVER' }],
  [
    'keeps a position that waits for its price',
    'futures_lite',
    { ...lite, mode: 'Limit', price: '90000' },
    [1.05],
    { status: 'open' },
  ],
];

test.each(ends)('%s', (_name, type, request, factors, after) => {
  const { exchange, create, step, balance, shown } = startExchange();
  const before = balance('USDT');
  const bot = create(type, request);
  for (const factor of factors.slice(0, -1)) {
    step('BTC', factor);
    expect(bot.status).toBe('open');
  }
  step('BTC', factors.at(-1) ?? 1);
  const { status, reason } = bot;
  expect({ status, reason }).toMatchObject(after);
  if (bot.status === 'open') exchange.holdings.act('1', bot.id, 'cancel', {});
  const { hm_order_data: data } = exchange.holdings.toWire(bot);
  // The profit of one-click positions is their final balance minus the investment of 500.
  const profit =
    type === 'futures_lite' ? Number((data as JsonObject).quote_amount) - 500 : shown(bot).profit;
  expect(profit).toBeCloseTo(balance('USDT') - before, 3);
  expect(drawnProfit(exchange, bot)).toBeCloseTo(profit, 3);
  expect(exchange.ledger.coinsOf(bot.ledgerAccount)).toEqual([]);
});
