import { useRef } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { useLiveTickers } from '@/market/ticker/useLiveTickers';

type Tickers = ReadonlyMap<string, Ticker>;

const refreshInterval = 500;

/** What is known, and the tickers of pairs that had none until now. The others stay as they were. */
const withNewcomers = (known: Tickers, symbols: readonly ExchangeSymbol[]): Tickers => {
  const missing = symbols.filter(({ symbol }) => !known.has(symbol));
  const latest = getTickerSocket().collector(missing)();
  const found = missing.flatMap(({ symbol, options }): [string, Ticker][] => {
    const ticker = parseTickerForFuturesMode({ ticker: latest.get(symbol), mode: options?.futuresMode });
    return ticker ? [[symbol, ticker]] : [];
  });
  return found.length ? new Map([...known, ...found]) : known;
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
  const list = `${key} ${symbols.length} ${symbols[0]?.symbol ?? ''}`;
  const snapshot = useRef<{ list: string; tickers: Tickers }>(undefined);
  const read = () => {
    const known = snapshot.current?.list === list ? snapshot.current.tickers : new Map<string, Ticker>();
    const tickers = withNewcomers(known, symbols);
    snapshot.current = { list, tickers };
    return tickers;
  };
  return useLiveTickers({
    key: list,
    read,
    follow: (listener) => getTickerSocket().sample(symbols, listener),
    isActive,
    interval: refreshInterval,
  });
};
