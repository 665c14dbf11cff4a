/*
 * Checks the app's liquidation estimate against the sandbox exchange, which calculates the price
 * on its own when it creates the bot. Each case opens a new exchange, reads both prices before the
 * bot exists, converts the sandbox's tiers to the shape that `liquidationOf` takes, and compares
 * the results.
 */
import { expect, test } from 'vitest';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { requirePair } from '../../../../../sandbox/exchange/core';
import { tiersOf } from '../../../../../sandbox/exchange/futures/tiers';
import { openExchange, user } from '../../../../../sandbox/exchange/kinds/forTests';
import { formatMoney } from '../../../../../sandbox/exchange/money';
import { liquidationOf } from './liquidation';

// The 9000 are split differently in each case: 4500 of margin at 1x, 3000 at 2x, and about 818 at
// 10x.
test.each([1, 2, 10])('the estimated liquidation price at %dx matches the server', (leverage) => {
  const { exchange } = openExchange();
  const [spot, perpetual] = ['BTC', 'BTC.PERP'].map((base) => requirePair(exchange, base, 'USDT'));
  if (!spot || !perpetual) throw new Error('There is no pair');
  const priceOf = (pair: typeof spot) => formatMoney(exchange.priceOf(pair));
  const startValues = {
    invest: '9000',
    leverage,
    spotPrice: priceOf(spot),
    perpetualPrice: priceOf(perpetual),
  };
  const tiers = tiersOf(perpetual).map(({ highestLeverage, maxValue, rate, deduction }) => ({
    leverage: highestLeverage,
    maxNotional: formatMoney(maxValue),
    maintRate: formatMoney(rate),
    deduction: formatMoney(deduction),
  }));
  // The app expects the tier of the largest positions first, the sandbox has it last.
  const estimate = liquidationOf(startValues, tiers.toReversed()).toNumber();
  // The two prices are compared as a ratio, so the tolerance is relative: two digits allow a
  // difference of less than 0.005, or half a percent.
  const { bot } = exchange.holdings.create(user, 'fsa', {
    base: 'BTC',
    quote: 'USDT',
    investment: startValues.invest,
    leverage,
  });
  // Except for fees and slippage.
  expect(estimate / Number(toRecordOrEmpty(bot.record()).liquidated_price)).toBeCloseTo(1, 2);
});
