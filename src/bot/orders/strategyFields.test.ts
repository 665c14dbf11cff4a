import { expect, test } from 'vitest';
import { marketOfStrategy, nameOfSignal } from './strategyFields';

const pairsOf = (base: string) => [{ base, quote: 'USDT' }];

test.each([
  [{ market: 'perpFutures', symbols: pairsOf('BTC') }, 'perpFutures'],
  [{ symbols: pairsOf('BTC') }, 'spot'],
  [{ symbols: pairsOf('BTC.PERP') }, 'perpFutures'],
  // Bots trade `trade_symbols`, if there are any. `symbols` are the pairs with alerts.
  [{ symbols: pairsOf('BTC'), trade_symbols: pairsOf('BTC.PERP') }, 'perpFutures'],
])('the strategy %j trades on the market %s', (strategy, market) => {
  expect(marketOfStrategy(strategy)).toBe(market);
});

// The name is the first value of the parameters, whatever its key. Parameters that aren't an object have none.
test.each([
  ['{"name":"Morning trend"}', 'Morning trend'],
  [{ name: 'Morning trend' }, 'Morning trend'],
  ['{"period":15}', '15'],
  ['macd', undefined],
  ['"macd"', undefined],
  ['["macd"]', undefined],
  ['{}', undefined],
  ['', undefined],
  [undefined, undefined],
])('reads the name of a signal from the parameters %j: %s', (param, name) => {
  expect(nameOfSignal(param)).toBe(name);
});
