/*
 * Checks what cards show for bots that can hold several coins, and for martingales: profit, coin
 * shares, tags and tips. Most tests build a bot from server fields and read the texts of its card
 * or its presentation. The portfolio test also pushes prices into the shared ticker socket, whose
 * state decides whether a profit can be calculated, so the order of its steps matters. `signalTip`
 * is called directly, with the current time as an argument.
 */
import { expect, test } from 'vitest';
import { cardOf, createBot, ended, figureValue } from '@/bot/card/botCardForTests';
import { presentationOf } from '@/bot/card/presentations';
import { totalFigure } from '@/bot/card/totalFigures';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { OrderUtils } from '@/bot/read/botSymbols';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Data } from '@/network/answer/fields';
import { hour, minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signalTip } from './baskets';

test.each([
  // It has 100.3 of 100 invested, and a realized profit of 0.3. The rest is a rounding error, not an open profit.
  ['sold all', { profit: '0.3', current_quote_amount: '100.3' }, undefined],
  // It has 90 of 100 invested, but no realized loss.
  ['has an unrealized loss', { profit: '0', current_quote_amount: '90' }, '-10.00'],
])('shows the profit besides the rounds of a closed martingale that %s', (_, data, text) => {
  const coins = [{ base: 'BTC', current_base_amount: '0' }];
  const martingale = createBot('martingale', { total_invest: '100', coins, ...data }, ended);
  // In floating-point numbers, 100.3 − 100 − 0.3 isn't exactly 0 but about −3e-15, so a plain
  // comparison with 0 would still show a figure. In the other case, 90 − 100 − 0 leaves −10.
  expect(figureValue(martingale, 'Other profit')).toBe(text);
});

test('skips removed coins of a portfolio, and loads perpetual prices for futures', () => {
  const portfolio = [
    { base: 'BTC', current_base_amount: 1 },
    { base: 'GONE', is_deleted: true, current_base_amount: 0 },
  ];
  const basesOf = (type: string, data: Data) => [
    OrderUtils.getOrderSymbols(createBot(type, data)).map(({ base }) => base),
    OrderUtils.getPricePairs(createBot(type, data)).map(({ base }) => base),
  ];
  expect(basesOf('smart_rebalance', { portfolio })).toEqual([['BTC'], ['BTC']]);
  const copied = { trade_type: 'futures', coins: [{ base: 'ETH' }] };
  // The record names the coin without a suffix. `trade_type` alone turns it into the perpetual,
  // for the symbols as well as for the prices to load.
  expect(basesOf('smart_copy', copied)).toEqual([['ETH.PERP'], ['ETH.PERP']]);
});

test('a portfolio shows no profit until the prices of all its coins are loaded', () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, current_base_amount: 1 }));
  const basket = createBot('smart_rebalance', { total_invest: 100, current_quote_amount: 0, portfolio });
  /** Pushes a price of 60. `WireTicker` explains the field names. */
  const push = (base: string) =>
    getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: base, q: 'USDT', p: 60, u: 60, c: 0 }]);
  // Reads the socket's current tickers on each call, so that the same basket can be checked again
  // after each push.
  const total = () => {
    const prices = getTickerSocket().tickersOf();
    const botWithProfit = calcGridOrderProfit(basket, prices.get('BTC/USDT')?.latest ?? 0, prices as never);
    return totalFigure(botWithProfit)?.value;
  };
  push('BTC');
  // Counting the missing ETH as worthless would show a false loss here: 60 − 100 = −40. With both
  // prices, it is 60 + 60 − 100 = 20.
  expect(total()).toBe('--');
  push('ETH');
  expect(total()).toBe('+20.00');
});

test.each([
  ['its only start price', { BTC: '70', ETH: '' }, 'Starts once BTC costs 70 USDT or less'],
  // The first price reached starts the whole bot.
  ['none of several start prices', { BTC: '70', ETH: '5' }, 'Waits for the price of a coin'],
])('the tip of a waiting portfolio names %s', (_, startPrices, tip) => {
  const portfolio = Object.entries(startPrices).map(([base, condition]) => ({
    base,
    condition,
    condition_direction: '-1',
  }));
  // The direction `-1` becomes "or less" in the text. It matters only for a single waiting coin,
  // as the other text names no price.
  expect(cardOf(createBot('smart_rebalance', { portfolio })).tips).toEqual([tip]);
});

test.each([
  ['threshold', ['29%']],
  // Nothing restores the shares in the settings, or the latest ranking replaces them.
  ['none', []],
  ['momentum', []],
])('shows the shares of a portfolio without rounding errors, if its rule keeps them (%s)', (mode, shares) => {
  const basket = createBot('smart_rebalance', {
    portfolio: [{ base: 'BTC', percent: 0.29 }],
    rebalance_enabled: mode !== 'none',
    rebalance_trigger_type: mode,
    rebalance_param: mode === 'momentum' ? '{}' : '0.05',
  });
  const figures = presentationOf(basket)?.figures(basket) ?? [];
  // 0.29 * 100 is 28.999999999999996 in floating-point numbers, so cutting off its decimals would
  // show less than 29%.
  expect(figures.filter(({ title }) => title === 'BTC').map(({ value }) => value)).toEqual(shares);
  // The count depends only on whether rebalancing is on. A "momentum" portfolio therefore shows
  // it, though its shares are hidden.
  expect(figures.some(({ title }) => title === 'Rebalanced')).toBe(mode !== 'none');
});

test.each([
  ['its own field', { trend: 'short', portfolio: [{ base: 'BTC.PERP' }] }, ['Short', '3x']],
  ['its coin', { portfolio: [{ base: 'BTC.PERP', trend: 'long' }] }, ['Long', '3x']],
  ['nothing', { portfolio: [{ base: 'BTC.PERP' }] }, ['3x']],
])('tags a futures martingale with its direction from %s', (_, data, tags) => {
  const martingale = createBot('futures_martingale', { ...data, leverage: '3' });
  expect(
    presentationOf(martingale)
      ?.tags?.(martingale)
      .map(({ text }) => text),
  ).toEqual(tags);
});

// For custom price steps, the server's count includes the first order.
test.each([
  ['custom', '3'],
  ['percentage', '4'],
])('counts the safety orders of a martingale (%s) without its first order', (price_scale_type, steps) => {
  const coins = [{ base: 'BTC', safety_orders: 4, price_scale_type }];
  expect(figureValue(createBot('martingale', { total_invest: '100', coins }), 'Steps')).toBe(steps);
});

test.each([
  ['waits for its user', {}, ['Waits for you to open the next round']],
  ['now opens its rounds by itself', { portfolio: [{ base: 'BTC', signal_type: 'immediately' }] }, []],
  ['also lacks margin', { margin_status: 'INSUFFICIENT' }, ['The margin is too low']],
  ['is stopped by its risk limit', { risk_status: 'HOLDING' }, ['The margin is too low']],
])('shows the tips of a futures martingale that %s', (_, data, tips) => {
  // The waiting status is the same in each case, so the other fields must outrank it: the
  // immediate signal removes the tip, and a margin problem replaces it.
  const martingale = createBot('futures_martingale', { ...data, open_manual_status: 'openWaiting' });
  expect(cardOf(martingale, 100).tips).toEqual(tips);
});

test.each([
  [8 * 24 * hour, undefined],
  [6 * 24 * hour + 5.5 * hour, 'The signal expires in 06 d 05 h'],
  [3 * hour + 20.5 * minute, 'The signal expires in 03 h 20 min'],
  [-minute, 'The signal has expired: the bot no longer follows it'],
])('shows a warning for a signal that expires in %i ms', (left, text) => {
  // Only the difference between the two times counts, so 1e12 is an arbitrary current time.
  // Remainders are cut off, not rounded: 5.5 hours become 05 h. From a day upwards, minutes are
  // left out.
  expect(signalTip(1e12 + left, 1e12)[0]?.text).toBe(text);
});
// −1 − 1e12 is far below zero, so without its own check, "never" would be reported as expired.
test('shows no warning for a signal that never expires', () => expect(signalTip(-1, 1e12)).toEqual([]));
