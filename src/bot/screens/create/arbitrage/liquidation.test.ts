import { expect, test } from 'vitest';
import { dataOf } from '@/network/answer/fields';
import { pairIn } from '../../../../../sandbox/exchange/core';
import { tiersOf } from '../../../../../sandbox/exchange/futures/tiers';
import { openExchange, user } from '../../../../../sandbox/exchange/kinds/forTests';
import { textOf } from '../../../../../sandbox/exchange/money';
import { liquidationOf } from './liquidation';

test.each([1, 2, 10])('the estimated liquidation price at %dx matches the server', (leverage) => {
  const { exchange } = openExchange();
  const [spot, perpetual] = ['BTC', 'BTC.PERP'].map((base) => pairIn(exchange, base, 'USDT'));
  if (!spot || !perpetual) throw new Error('There is no pair');
  const priceOf = (pair: typeof spot) => textOf(exchange.priceOf(pair));
  const begin = { invest: '9000', leverage, spotPrice: priceOf(spot), perpetualPrice: priceOf(perpetual) };
  const tiers = tiersOf(perpetual).map(({ highestLeverage, most, rate, deduction }) => ({
    leverage: highestLeverage,
    maxNotional: textOf(most),
    maintRate: textOf(rate),
    deduction: textOf(deduction),
  }));
  const estimate = liquidationOf(begin, tiers.toReversed()).toNumber();
  const { bot } = exchange.holdings.create(user, 'fsa', {
    base: 'BTC',
    quote: 'USDT',
    investment: begin.invest,
    leverage,
  });
  // Except for fees and slippage.
  expect(estimate / Number(dataOf(bot.record()).liquidated_price)).toBeCloseTo(1, 2);
});
