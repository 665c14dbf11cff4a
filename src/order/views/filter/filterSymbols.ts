import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** Selected filter of an order list: a pair, or an entry for a group of pairs. */
export type FilterSymbol = Pick<ExchangeSymbol, 'symbol' | 'symbolType' | 'baseDisplay' | 'quoteDisplay'>;

export const ALL_SYMBOL_ID = 'all';
export const ALL_SPOT_SYMBOL_ID = 'all_spot';
export const ALL_FUTURE_SYMBOL_ID = 'all_future';

const entry = (symbol: string): FilterSymbol => ({ symbol, baseDisplay: '', quoteDisplay: '' });
export const ALL_SYMBOL_DATA = entry(ALL_SYMBOL_ID);
export const ALL_SPOT_SYMBOL_DATA = entry(ALL_SPOT_SYMBOL_ID);
export const ALL_FUTURE_SYMBOL_DATA = entry(ALL_FUTURE_SYMBOL_ID);

/** Markets whose pairs can be selected. */
export type FilterSymbolType = 'all' | 'spot' | 'future';

/** Pair for requests, or `undefined` for a group of pairs. */
export const pairOfFilter = (symbol: string): string | undefined =>
  symbol.includes('/') ? symbol : undefined;

/** `isAmongAll`: the list mixes spot pairs and perpetuals of the same coins, so that spot pairs also need their market. */
export const useSymbolDisplayName = (isAmongAll = false) => {
  const st = useStr();
  return ({ symbol, symbolType, baseDisplay, quoteDisplay }: FilterSymbol): string => {
    if (symbol === ALL_SYMBOL_ID) return st('trade_all');
    if (symbol === ALL_SPOT_SYMBOL_ID) return st('market_type_spot');
    if (symbol === ALL_FUTURE_SYMBOL_ID) return st('market_type_future');
    const pairName = `${baseDisplay}/${quoteDisplay}`;
    if (symbolType === ExchangeSymbolType.future_perpetual)
      return `${pairName} ${st('futures_perpetual_short')}`;
    return isAmongAll ? `${pairName} ${st('market_type_spot')}` : pairName;
  };
};
