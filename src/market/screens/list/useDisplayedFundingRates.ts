import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { useFuturesIndexes } from '@/market/quotation/useFuturesIndexes';
import { ExchangeSymbolType } from '@/network/edition/edition';

interface Options {
  symbolList: readonly ExchangeSymbol[];
  enable: boolean;
}

const refreshInterval = 5000;

/** Next funding rates of perpetuals by pair, as fractions. To display them, call `useDisplayedFundingRates`. */
export const useFuturesIndexMap = ({ symbolList, enable }: Options): ReadonlyMap<string, number> => {
  const pairs = enable
    ? symbolList
        .filter(({ symbolType }) => symbolType === ExchangeSymbolType.future_perpetual)
        .map(({ base, quote }) => ({ base, quote, market: getDefaultExchange() }))
    : [];
  const indexes = useFuturesIndexes(pairs, enable, refreshInterval);
  return new Map(indexes.map((index) => [index.symbol, index.next_funding_rate]));
};

/** Next funding rates by pair. Coin-margined perpetuals are displayed inverted, so their rates have the opposite sign. */
export const useDisplayedFundingRates = (
  symbolList: readonly ExchangeSymbol[],
  enable: boolean,
): ReadonlyMap<string, number> => {
  const rates = new Map(useFuturesIndexMap({ symbolList, enable }));
  for (const symbol of symbolList) {
    const rate = SymbolUtils.isFuturesCMSymbol(symbol) ? rates.get(symbol.symbol) : undefined;
    if (rate !== undefined) rates.set(symbol.symbol, -rate);
  }
  return rates;
};
