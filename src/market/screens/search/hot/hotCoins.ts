import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { ExchangeSymbolTags } from '@/market/tags/ExchangeSymbolTags';
import { RWAUtils, USStocksTokenUtils } from '@/market/tags/tagPredicates';
import type { Ticker } from '@/market/ticker/Ticker';
import { numberOf } from '@/network/answer/fields';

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
export const mostTraded = (
  symbols: readonly ExchangeSymbol[],
  tickers: ReadonlyMap<string, Ticker>,
  count = perGroup,
) => {
  const volumeOf = ({ symbol }: ExchangeSymbol) => numberOf(tickers.get(symbol)?.quoteVol);
  return symbols
    .filter((symbol) => volumeOf(symbol) > 0)
    .toSorted((a, b) => volumeOf(b) - volumeOf(a))
    .slice(0, count);
};

const groups = [
  ['spot_list', 'market_type_spot'],
  ['future_list', 'market_type_future'],
  ['us_stocks', `snarlow.topic.name.${ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY}`],
] as const;

type Candidates = ReturnType<typeof hotCandidates>;

/**
 * The groups that are shown. Nothing until each has its first prices, since one that came later would push the others
 * away; but stocks can rest for days, and nobody waits for prices that don't come.
 */
export const hotGroups = (candidates: Candidates, tickers: ReadonlyMap<string, Ticker>, isLate: boolean) => {
  const isKnown = Object.values(candidates).every(
    (symbols) => !symbols.length || symbols.some(({ symbol }) => tickers.has(symbol)),
  );
  if (!isKnown && !isLate) return [];
  return groups
    .map(([group, title]) => ({ group, title, symbols: mostTraded(candidates[group], tickers) }))
    .filter(({ symbols }) => symbols.length > 0);
};
