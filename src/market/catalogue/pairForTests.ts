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
