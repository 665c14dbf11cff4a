import { dollarCoinsFor } from '@/network/edition/dollarCoins';

/** Coins in which stock tokens such as AAPLX are traded. */
const dollars = new Set(dollarCoinsFor('stock'));

/** Traded coin of a pair's key: AAPLX for "AAPLX/USDT" and for the coin-margined "USDT.PERP/AAPLX". */
export const getSymbolShortNameCoin = (key = ''): string => {
  const [first = '', second = ''] = key.split('/');
  const base = first.split('.')[0] ?? '';
  return dollars.has(base) ? second : base;
};
