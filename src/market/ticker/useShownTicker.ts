import { useMemo, useSyncExternalStore } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { whenStill } from '@/platform/page/whenStill';
import { paceOf } from './pace';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';

/** Figures that change more often can't be read, and all rows of a list change in one go. */
const readableGap = 1000;

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;

/** What a pair's rows and pages show just now. */
export const readTicker = (base: string, quote: string) =>
  getTickerSocket().tickersOf({ base, quote }).get(getSymbolKey({ base, quote }));

/**
 * Calls back at changes of a pair's ticker. What rows want while a list scrolls reaches the server in a few messages: each
 * of them has it send all prices anew.
 */
const followPair = (base: string, quote: string) => (listener: () => void) => {
  let isOver = false;
  let leave: (() => void) | undefined;
  const change = () => {
    if (!isOver) listener();
  };
  const callOff = whenStill(() => {
    let isWaiting = !readTicker(base, quote);
    leave = getTickerSocket().follow([{ base, quote }], () => {
      paceOf(isWaiting ? 0 : readableGap).ask(change);
      isWaiting = false;
    });
    // It may have changed meanwhile.
    change();
  });
  return () => {
    isOver = true;
    callOff();
    if (leave) whenStill(leave);
  };
};

const stayStill = () => () => {};

/**
 * A pair's live ticker as it is shown, for rows, which follow it while they are active. A list hands its rows from pair
 * to pair while it scrolls: each is drawn once for its new pair.
 */
export const useRowTicker = ({ base, quote, options }: Pair, isActive: boolean, mode?: GridFuturesMode) => {
  const follow = useMemo(() => (isActive ? followPair(base, quote) : stayStill), [base, quote, isActive]);
  const ticker = useSyncExternalStore(follow, () => readTicker(base, quote));
  return parseTickerForFuturesMode({ ticker, mode: mode ?? options?.futuresMode });
};

/** The same for pages: it rests while the page can't be seen. */
export const useShownTicker = (symbol: Pair, mode?: GridFuturesMode) =>
  useRowTicker(symbol, usePageActive(), mode);
