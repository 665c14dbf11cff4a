import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolType } from '@/network/edition/edition';

/** What a list of orders is narrowed to: a pair, or one of the entries that stand for many. */
export type FilterSymbol = Pick<ExchangeSymbol, 'symbol' | 'symbolType' | 'baseDisplay' | 'quoteDisplay'>;

export const ALL_SYMBOL_ID = 'all';
export const ALL_SPOT_SYMBOL_ID = 'all_spot';
export const ALL_FUTURE_SYMBOL_ID = 'all_future';

const entry = (symbol: string): FilterSymbol => ({ symbol, baseDisplay: '', quoteDisplay: '' });
export const ALL_SYMBOL_DATA = entry(ALL_SYMBOL_ID);
export const ALL_SPOT_SYMBOL_DATA = entry(ALL_SPOT_SYMBOL_ID);
export const ALL_FUTURE_SYMBOL_DATA = entry(ALL_FUTURE_SYMBOL_ID);

/** Whose pairs a list can hold. */
export type FilterSymbolType = 'all' | 'spot' | 'future';

/** The pair of a filter as requests name it; nothing for the entries that stand for many. */
export const pairOfFilter = (symbol: string): string | undefined =>
  symbol.includes('/') ? symbol : undefined;

/** `isAmongAll`: where spot pairs stand among perpetuals of the same name, and each narrows a list to its own market. */
export const useSymbolDisplayName = (isAmongAll = false) => {
  const st = useStr();
  return ({ symbol, symbolType, baseDisplay, quoteDisplay }: FilterSymbol): string => {
    if (symbol === ALL_SYMBOL_ID) return st('trade_all');
    if (symbol === ALL_SPOT_SYMBOL_ID) return st('market_type_spot');
    if (symbol === ALL_FUTURE_SYMBOL_ID) return st('market_type_future');
    const pair = `${baseDisplay}/${quoteDisplay}`;
    if (symbolType === ExchangeSymbolType.future_perpetual) return `${pair} ${st('futures_perpetual_short')}`;
    return isAmongAll ? `${pair} ${st('market_type_spot')}` : pair;
  };
};
