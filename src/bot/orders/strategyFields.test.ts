import { expect, test } from 'vitest';
import { marketIn } from './strategyFields';

const named = (base: string) => [{ base, quote: 'USDT' }];

test.each([
  [{ market: 'perpFutures', symbols: named('BTC') }, 'perpFutures'],
  [{ symbols: named('BTC') }, 'spot'],
  [{ symbols: named('BTC.PERP') }, 'perpFutures'],
  [{ symbols: named('BTC'), trade_symbols: named('BTC.PERP') }, 'perpFutures'],
])('%j trades on the market %s', (strategy, market) => {
  expect(marketIn(strategy)).toBe(market);
});
