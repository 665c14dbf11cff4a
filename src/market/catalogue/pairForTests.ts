import type { ExchangeSymbol } from './ExchangeSymbol';

/** Creates a pair from a key such as "BTC.PERP/USDT". */
export const pairForTests = (symbol: string, more: Partial<ExchangeSymbol> = {}): ExchangeSymbol => {
  const [base = '', quote = ''] = symbol.split('/');
  return {
    symbol,
    base,
    quote,
    baseDisplay: base.replace('.PERP', ''),
    quoteDisplay: quote,
    precision: 2,
    amount: 2,
    originData: {},
    ...more,
  };
};

/** BTC/USDT on the spot market, with order limits. */
export const spotPairForTests = pairForTests('BTC/USDT', {
  amount: 6,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
