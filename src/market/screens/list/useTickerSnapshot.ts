import { useRef } from 'react';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode as toDisplayedTicker } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { useLiveTickers } from '@/market/ticker/useLiveTickers';

type Tickers = ReadonlyMap<string, Ticker>;

/** Minimum milliseconds between two searches for missing tickers. */
const refreshInterval = 500;

/** Adds the tickers of pairs that had none. Keeps the others unchanged. */
const addMissingTickers = (currentTickers: Tickers, symbols: readonly ExchangeSymbol[]): Tickers => {
  const missing = symbols.filter(({ symbol }) => !currentTickers.has(symbol));
  // `collector` returns a function that reads the known tickers.
  const latest = getTickerSocket().collector(missing)();
  const found = missing.flatMap(({ symbol, options }): [string, Ticker][] => {
    // Inverts the prices of coin-margined pairs, like all views do.
    const ticker = toDisplayedTicker({ ticker: latest.get(symbol), mode: options?.futuresMode });
    return ticker ? [[symbol, ticker]] : [];
  });
  return found.length ? new Map([...currentTickers, ...found]) : currentTickers;
};

interface Options {
  symbols: readonly ExchangeSymbol[];
  /** A changed key takes a new snapshot. */
  key?: string;
  /** False stops the search for missing tickers, such as on a hidden page. Undefined counts as true. */
  isActive?: boolean;
}

/** The first known ticker of each pair. Use it to sort lists: live prices would move rows while the user tries to tap them. */
export const useTickerSnapshot = ({ symbols, key = '', isActive }: Options): Tickers => {
  // Lists with the same length and first pair count as the same one: callers tell them apart by `key`.
  const listKey = `${key} ${symbols.length} ${symbols[0]?.symbol ?? ''}`;
  const snapshot = useRef<{ listKey: string; tickers: Tickers }>(undefined);
  const read = () => {
    const currentTickers =
      snapshot.current?.listKey === listKey ? snapshot.current.tickers : new Map<string, Ticker>();
    const tickers = addMissingTickers(currentTickers, symbols);
    snapshot.current = { listKey, tickers };
    return tickers;
  };
  // Live prices are only used to find the missing tickers: `read` doesn't update the others.
  return useLiveTickers({
    key: listKey,
    read,
    follow: (listener) => getTickerSocket().sample(symbols, listener),
    isActive,
    interval: refreshInterval,
  });
};
