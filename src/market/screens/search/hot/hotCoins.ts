import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { RWAUtils, USStocksTokenUtils } from '@/market/tags/tagPredicates';
import type { Ticker } from '@/market/ticker/Ticker';
import { toNumberOrZero } from '@/network/answer/fields';

const perGroup = 5;

/** Volumes are in the quote coin, and can only be compared if it is the same. */
const hasUsdtQuote = ({ quote }: ExchangeSymbol) => quote === 'USDT';
/** Pairs with USDT, except those of leveraged tokens and of real-world assets, such as stocks and gold. */
const isOrdinaryCoin = (symbol: ExchangeSymbol) =>
  hasUsdtQuote(symbol) && !symbol.isLeverage && !RWAUtils.isRWA(symbol);

/** Pairs from which the most traded ones of each group are selected. */
export const hotCandidates = ({ spotSymbolData, futurePSymbolData }: ExchangeSymbolData) => ({
  spot_list: spotSymbolData.symbols.filter(isOrdinaryCoin),
  future_list: futurePSymbolData.symbols.filter(
    (symbol) => isOrdinaryCoin(symbol) && !SymbolUtils.isFuturesCMSymbol(symbol),
  ),
  us_stocks: spotSymbolData.symbols.filter(
    (symbol) => hasUsdtQuote(symbol) && USStocksTokenUtils.isUSStocksTokenSpot(symbol),
  ),
});

/** The most traded pairs, highest volume first. */
export const mostTraded = (
  symbols: readonly ExchangeSymbol[],
  tickers: ReadonlyMap<string, Ticker>,
  count = perGroup,
) => {
  const volumeOf = ({ symbol }: ExchangeSymbol) => toNumberOrZero(tickers.get(symbol)?.quoteVol);
  return symbols
    .filter((symbol) => volumeOf(symbol) > 0)
    .toSorted((a, b) => volumeOf(b) - volumeOf(a))
    .slice(0, count);
};

const groups = [
  ['spot_list', 'market_type_spot'],
  ['future_list', 'market_type_future'],
  // This text reads "US stocks".
  ['us_stocks', `snarlow.topic.name.${ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY}`],
] as const;

type Candidates = ReturnType<typeof hotCandidates>;

/**
 * Groups with their most traded pairs. Empty until each group has prices, so that rows don't move later. `isLate` ends the wait,
 * as stocks may have no prices for days.
 */
export const hotGroups = (candidates: Candidates, tickers: ReadonlyMap<string, Ticker>, isLate: boolean) => {
  const hasPrices = Object.values(candidates).every(
    (symbols) => !symbols.length || symbols.some(({ symbol }) => tickers.has(symbol)),
  );
  if (!hasPrices && !isLate) return [];
  return groups
    .map(([group, title]) => ({ group, title, symbols: mostTraded(candidates[group], tickers) }))
    .filter(({ symbols }) => symbols.length > 0);
};
