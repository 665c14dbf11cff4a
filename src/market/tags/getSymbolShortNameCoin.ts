import { dollarCoinsFor } from '@/network/edition/dollarCoins';

const dollars = new Set(dollarCoinsFor('stock'));

/** The coin that a pair is about: AAPLX for "AAPLX/USDT", and for the coin-margined "USDT.PERP/AAPLX" too. */
export const getSymbolShortNameCoin = (key = ''): string => {
  const [first = '', second = ''] = key.split('/');
  const base = first.split('.')[0] ?? '';
  return dollars.has(base) ? second : base;
};
