import type { ExchangeSymbol } from './ExchangeSymbol';

/** The record of a pair such as "BTC.PERP/USDT", with what a test needs beyond its names. */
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

/** Bitcoin as it is sold for coins, with what an order of it must keep to. */
export const spotPairForTests = pairForTests('BTC/USDT', {
  amount: 6,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
