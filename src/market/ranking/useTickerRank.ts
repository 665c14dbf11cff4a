import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import type { Ticker } from '@/market/ticker/Ticker';
import { toNumberOrZero } from '@/network/answer/fields';

const maxPairs = 20;

type Tickers = ReadonlyMap<string, Ticker>;
type SymbolData = Pick<ExchangeSymbolData, 'symbolMap'>;

const changeOf = ({ changePercent }: Ticker) => toNumberOrZero(changePercent);

/** Only ordinary spot pairs are ranked. `tickers` contains perpetuals only after a view has subscribed to them. */
const isRanked = (symbol?: ExchangeSymbol) => symbol?.isLeverage === false && symbol.isSpot !== false;

const rank = (descending: boolean, tickers: Tickers, { symbolMap }: SymbolData): readonly Ticker[] =>
  [...tickers.values()]
    .filter(({ base, quote }) => isRanked(symbolMap.get(`${base}/${quote}`)))
    .toSorted((a, b) => (descending ? changeOf(b) - changeOf(a) : changeOf(a) - changeOf(b)))
    .slice(0, maxPairs);

/** Pairs with the highest or lowest price change. The array stays the same while its tickers are unchanged. */
export const useTickerRank = (
  descending: boolean,
  tickers: Tickers | undefined,
  symbolData: SymbolData | undefined,
): readonly Ticker[] => {
  const [last, setLast] = useState<readonly Ticker[]>([]);
  // Keeps the last ranking while data is missing.
  const next = tickers && symbolData ? rank(descending, tickers, symbolData) : last;
  if (next.length === last.length && next.every((ticker, index) => ticker === last[index])) return last;
  setLast(next);
  return next;
};
