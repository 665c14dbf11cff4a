/*
 * Leads three futures bots through one continuous scenario on a simulated exchange: funds go in
 * and out, parameters change, one hedge side closes, a bot pauses, and finally all are cancelled.
 * The steps build on each other, so later figures include earlier transfers. The balance read at
 * the start is the reference for the final check that the bots' profits explain the whole change
 * in money.
 */
import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import type { JsonObject } from '../../../sandbox/market/wire';
import { btc, grid, lite, startExchange } from './botExchangeForTests';

test('adds and withdraws funds of running bots, and closes one side of a hedge', () => {
  const { exchange, create, step, jump, balance, shown } = startExchange();
  const before = balance('USDT');
  const act = (bot: ReturnType<typeof create>, action: string, body: JsonObject) =>
    exchange.holdings.act('1', bot.id, action, body);
  const long = create('future_grid_v4', { ...grid, trend: 'long', quote_investment: '3000' });
  // Each side has its own investment of 2,000, so the hedge takes 4,000. With 3,000 for the long
  // grid, 500 of the 7,500 checked below are left for the smart trade.
  const hedge = create('future_hedge_grid', {
    ...btc,
    long: { ...grid, quote_investment: '2000' },
    short: { ...grid, quote_investment: '2000' },
  });
  const trade = create('futures_smart_trade', lite);
  for (const bot of [long, hedge, trade])
    act(bot, 'transfer', { type: 'margin', direction: 'in', amount: '400' });
  act(long, 'transfer', { type: 'investment', direction: 'in', amount: '1000' });
  act(trade, 'add_position', { quote_invest: '500' });
  // Investments of 7,500, margins of 1,200, and additions of 1,500.
  expect(balance('USDT')).toBeCloseTo(before - 7500 - 1200 - 1500, 6);
  // Five days with three payments each give the 15 funding entries expected below.
  jump(5 * day);
  act(long, 'transfer', { type: 'profit', direction: 'out', amount: '1' });
  expect(() => act(long, 'transfer', { type: 'profit', direction: 'out', amount: '900' })).toThrow('at most');
  // One more than the 400 of margin paid in above.
  expect(() => act(hedge, 'transfer', { type: 'margin', direction: 'out', amount: '401' })).toThrow(
    'at most',
  );
  act(long, 'adjust_params', { type: 'adjust_params', top: '85000', row: 30, quote_investment: '500' });
  // Investments of 3,000 and 1,000, and the 500 that the last change has added.
  expect(exchange.holdings.toWire(long).hm_order_data).toMatchObject({
    top: '85000',
    row: 30,
    quote_investment: '4500',
    extra_margin: '400',
  });
  // Funding is paid three times a day.
  expect(long.bot.lists?.incomes?.({})).toMatchObject({ results: { length: 15 } });
  // Naming only `short` closes that side alone, so the bot stays open with its long side. The
  // empty body used at the end closes whole bots.
  act(hedge, 'cancel', { short: { convert_into_earn_coin: true } });
  expect(exchange.holdings.toWire(hedge)).toMatchObject({
    status: 'open',
    hm_order_data: { long: { status: 'running' }, short: { status: 'canceled', position: '0' } },
  });
  act(long, 'pause', { trigger_pause_price_down: '68000' });
  step('BTC', 0.97);
  expect(exchange.holdings.toWire(long)).toMatchObject({ hm_order_data: { status: 'paused' } });
  // Closes a part of the position.
  act(trade, 'liquidate', { quantity: '0.05' });
  // Has to be read before the bots are cancelled, as these values are compared with the final
  // profits.
  const running = [long, hedge, trade].map((bot) => shown(bot).profit);
  for (const bot of [long, hedge, trade]) act(bot, 'cancel', {});
  const ended = [long, hedge, trade].map((bot) => shown(bot).profit);
  expect(ended.reduce((sum, profit) => sum + profit, 0)).toBeCloseTo(balance('USDT') - before, 3);
  // The displayed profit differs from the final one only by the closing fee.
  for (const [i, profit] of ended.entries()) expect(Math.abs(profit - (running[i] ?? 0))).toBeLessThan(15);
});
