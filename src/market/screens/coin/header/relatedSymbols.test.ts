import { expect, test } from 'vitest';
import { relatedSymbols } from './relatedSymbols';

const pair = (key: string) => {
  const [base = '', quote = ''] = key.split('/');
  const isPerpetual = base.endsWith('.PERP');
  return {
    key,
    base,
    quote,
    baseDisplay: base.replace('.PERP', ''),
    symbolType: isPerpetual ? ('future_perpetual' as const) : ('spot' as const),
    isLeverage: /\d[MP]$/.test(base),
  };
};
const all = [
  'BTC3P/USDT',
  'BTC3M/USDT',
  'BTC/USDC',
  'BTC/EUR',
  'ETH/USDT',
  'BTC.PERP/USDT',
  'BTC.PERP/USDC',
  'BTC/USDT',
].map(pair);

// The spot pair and the perpetual in the same quote coin come first, then other quote coins by name, and leveraged tokens last.
test.each([
  ['BTC/USDT', ['BTC/USDT', 'BTC.PERP/USDT', 'BTC/EUR', 'BTC/USDC', 'BTC3M/USDT', 'BTC3P/USDT']],
  ['BTC/USDC', ['BTC/USDC', 'BTC.PERP/USDC', 'BTC/EUR', 'BTC/USDT', 'BTC3M/USDT', 'BTC3P/USDT']],
  // Leveraged tokens, such as BTC3M, don't list spot pairs in other quote coins than USDT.
  ['BTC3M/USDT', ['BTC/USDT', 'BTC.PERP/USDT', 'BTC3M/USDT', 'BTC3P/USDT']],
])('lists the related markets of %s', (key, expected) => {
  expect(relatedSymbols(pair(key), all).map((related) => related.key)).toEqual(expected);
});
