import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import type { Ticker } from '@/market/ticker/Ticker';
import { numberOf } from '@/network/answer/fields';

const places = 20;

type Tickers = ReadonlyMap<string, Ticker>;
type SymbolData = Pick<ExchangeSymbolData, 'symbolMap'>;

const changeOf = ({ changePercent }: Ticker) => numberOf(changePercent);

/** Perpetuals that were watched elsewhere stand among the tickers, too: as doubles, and with the prices of then. */
const isRanked = (symbol?: ExchangeSymbol) => symbol?.isLeverage === false && symbol.isSpot !== false;

const rank = (descending: boolean, tickers: Tickers, { symbolMap }: SymbolData): readonly Ticker[] =>
  [...tickers.values()]
    .filter(({ base, quote }) => isRanked(symbolMap.get(`${base}/${quote}`)))
    .toSorted((a, b) => (descending ? changeOf(b) - changeOf(a) : changeOf(a) - changeOf(b)))
    .slice(0, places);

/** The pairs that have risen most, or fallen most. The list stays the same object as long as its tickers do. */
export const useTickerRank = (
  descending: boolean,
  tickers: Tickers | undefined,
  symbolData: SymbolData | undefined,
): readonly Ticker[] => {
  const [held, hold] = useState<readonly Ticker[]>([]);
  const next = tickers && symbolData ? rank(descending, tickers, symbolData) : held;
  if (next.length === held.length && next.every((ticker, index) => ticker === held[index])) return held;
  hold(next);
  return next;
};
