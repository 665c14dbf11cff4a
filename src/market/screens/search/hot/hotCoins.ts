import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolUtils } from '@/market/catalogue/SymbolUtils';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { RWAUtils, USStocksTokenUtils } from '@/market/tags/tagPredicates';
import type { Ticker } from '@/market/ticker/Ticker';

const perGroup = 5;

/** Volumes can be compared in one currency only. */
const isAgainstUsdt = ({ quote }: ExchangeSymbol) => quote === 'USDT';
const isPlain = (symbol: ExchangeSymbol) =>
  isAgainstUsdt(symbol) && !symbol.isLeverage && !RWAUtils.isRWA(symbol);

/** The pairs that each group is chosen from. */
export const hotCandidates = ({ spotSymbolData, futurePSymbolData }: ExchangeSymbolData) => ({
  spot_list: spotSymbolData.symbols.filter(isPlain),
  future_list: futurePSymbolData.symbols.filter(
    (symbol) => isPlain(symbol) && !SymbolUtils.isFuturesCMSymbol(symbol),
  ),
  us_stocks: spotSymbolData.symbols.filter(
    (symbol) => isAgainstUsdt(symbol) && USStocksTokenUtils.isUSStocksTokenSpot(symbol),
  ),
});

/** The most traded pairs of a group. */
export const mostTraded = (symbols: readonly ExchangeSymbol[], tickers: ReadonlyMap<string, Ticker>) => {
  const volumeOf = ({ symbol }: ExchangeSymbol) => Number(tickers.get(symbol)?.quoteVol) || 0;
  return symbols
    .filter((symbol) => volumeOf(symbol) > 0)
    .toSorted((a, b) => volumeOf(b) - volumeOf(a))
    .slice(0, perGroup);
};

export const hotGroups = [
  ['spot_list', 'market_type_spot'],
  ['future_list', 'market_type_future'],
  ['us_stocks', `snarlow.topic.name.${ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY}`],
] as const;
