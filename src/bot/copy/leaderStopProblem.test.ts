import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { leaderStopProblem } from './leaderStopProblem';

const botWithStops = (type: string, data: object) =>
  convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: type,
    base: 'ETH',
    quote: 'USDT',
    hm_order_data: data,
  });
const endedHedge = { status: 'closed', long: { trend: 'long', open_price: '110' } };
const coinMarginedNeutral = { trend: 'no_trend', ui_extra_data: '{"mode":"coin_margin"}' };

test.each([
  ['grid_v5', { loss_stop: '90', profit_stop: '110' }, undefined],
  ['grid_v5', { loss_stop: '100' }, 'copy_stop_reached'],
  ['grid_v5', { profit_stop: '99' }, 'copy_stop_reached'],
  // A loss in USDT refers to the copy itself, not to the price.
  ['grid_v5', { loss_stop: '-100', loss_stop_type: 'profit_amount' }, undefined],
  // These end the leader's bot if its profit falls to a level that a new copy doesn't have yet.
  ['grid_v5', { loss_stop: '100', loss_stop_type: 'profit_amount' }, 'copy_stop_reached'],
  ['martingale', { stop_loss_percentage: '0.05' }, 'copy_stop_reached'],
  ['martingale', { stop_loss_percentage: '-0.05' }, undefined],
  ['smart_rebalance', { stop_loss_percent: '0.05' }, 'copy_stop_reached'],
  // Newer grids can be published under this older type.
  ['gridV4', { profit_stop: '0.1', profit_stop_type: 'profit_ratio' }, undefined],
  ['gridLeverageShort', { trend: 'short', loss_stop: '101', profit_stop: '99' }, undefined],
  ['gridLeverageShort', { trend: 'short', loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { trend: 'short', loss_stop: '101', profit_stop: '99' }, undefined],
  ['future_grid_v4', { trend: 'short', loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { trend: 'no_trend', loss_stop: '90', loss_stop_high: '99' }, 'copy_stop_reached'],
  // Coin-margined: displayed as 1 ÷ price, so the lower stop-loss has the higher traded price.
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop: '110', loss_stop_high: '90' }, undefined],
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop: '99' }, 'copy_stop_reached'],
  ['future_grid_v4', { ...coinMarginedNeutral, loss_stop_high: '101' }, 'copy_stop_reached'],
  // The take-profit of a neutral grid is a number of trades.
  ['future_grid_v4', { trend: 'no_trend', profit_stop: '50' }, undefined],
  // A stop has ended the leader's long grid, which a copy would start again.
  [
    'future_hedge_grid',
    { status: 'running', long: { trend: 'long', loss_stop: '105' } },
    'copy_stop_reached',
  ],
  ['future_hedge_grid', { status: 'running', short: { trend: 'short', loss_stop: '105' } }, undefined],
  // The price was 110 at the start, so it has passed 105 since.
  ['future_hedge_grid', { ...endedHedge, loss_stop: '105' }, 'copy_stop_reached'],
  ['future_hedge_grid', { ...endedHedge, loss_stop: '95', profit_stop: '120' }, undefined],
])('at a price of 100, checks the stops for a copy of a %s with %j: %s', (type, data, problem) => {
  const order = botWithStops(type, data);
  expect(order && leaderStopProblem(order, '100')).toBe(problem);
});
