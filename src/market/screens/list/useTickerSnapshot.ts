import { useState } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { useLiveTickers } from '@/market/ticker/useLiveTickers';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';

type Tickers = ReadonlyMap<string, Ticker>;

const refreshInterval = 500;

/** The first tickers of some pairs, as they are shown. */
const firstTickers = (symbols: readonly ExchangeSymbol[]): [string, Ticker][] => {
  const tickers = getTickerSocket().collector(symbols)();
  return symbols.flatMap(({ symbol, options }) => {
    const ticker = parseTickerForFuturesMode({ ticker: tickers.get(symbol), mode: options?.futuresMode });
    return ticker ? [[symbol, ticker]] : [];
  });
};

const createSnapshot = () => {
  let taken: { key: string; tickers: Tickers } = { key: '', tickers: new Map() };
  return (key: string, symbols: readonly ExchangeSymbol[]): Tickers => {
    const known: Tickers = taken.key === key ? taken.tickers : new Map();
    const found = firstTickers(symbols.filter(({ symbol }) => !known.has(symbol)));
    taken = { key, tickers: found.length ? new Map([...known, ...found]) : known };
    return taken.tickers;
  };
};

interface Options {
  symbols: readonly ExchangeSymbol[];
  /** Another key takes the tickers anew. */
  key?: string;
  isActive?: boolean;
}

/**
 * The ticker of each pair as it stood when it was first known, to sort a list by. A list that went on sorting itself
 * would move another pair under the finger.
 */
export const useTickerSnapshot = ({ symbols, key = '', isActive }: Options): Tickers => {
  const [read] = useState(createSnapshot);
  const question = `${key} ${symbols.length} ${symbols[0]?.symbol ?? ''}`;
  return useLiveTickers({
    key: question,
    read: () => read(question, symbols),
    follow: (listener) => getTickerSocket().sample(symbols, listener),
    isActive,
    interval: refreshInterval,
  });
};
