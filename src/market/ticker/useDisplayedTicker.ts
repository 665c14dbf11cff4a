import { useMemo, useSyncExternalStore } from 'react';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseTickerForFuturesMode } from '@/market/coinMargined/parseTickerForFuturesMode';
import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { runWhenStill } from '@/platform/page/runWhenStill';
import { getSymbolKey } from './symbolKey';
import { getTickerSocket } from './tickerSocket';
import { schedulerFor } from './updateScheduler';

/** Milliseconds between updates. All rows of a list update together. */
const updateInterval = 1000;

type Pair = Pick<ExchangeSymbol, 'base' | 'quote' | 'options'>;

/** Latest ticker of the traded pair, not inverted for display. Undefined if none was received yet. Doesn't subscribe to it. */
export const readTicker = (base: string, quote: string) =>
  getTickerSocket().tickersOf({ base, quote }).get(getSymbolKey({ base, quote }));

/**
 * Subscribes to a pair's ticker. While a list scrolls, subscriptions are delayed and sent together, as the server responds to
 * each one with all prices.
 */
const subscribeToPair = (base: string, quote: string) => (listener: () => void) => {
  let isStopped = false;
  let unsubscribe: (() => void) | undefined;
  const handleChange = () => {
    if (!isStopped) listener();
  };
  const cancelDelayedStart = runWhenStill(() => {
    let isWaiting = !readTicker(base, quote);
    unsubscribe = getTickerSocket().follow([{ base, quote }], () => {
      // The first price is displayed immediately.
      schedulerFor(isWaiting ? 0 : updateInterval).schedule(handleChange);
      isWaiting = false;
    });
    // The ticker may have changed before the subscription.
    handleChange();
  });
  return () => {
    isStopped = true;
    cancelDelayedStart();
    if (unsubscribe) runWhenStill(unsubscribe);
  };
};

const noSubscription = () => () => {};

/**
 * Displayed live ticker for rows of a list. Updates only while active. A row that the list reuses for another pair returns the
 * ticker of that pair in the same render. `mode` replaces the futures mode of the pair.
 */
export const useRowTicker = ({ base, quote, options }: Pair, isActive: boolean, mode?: GridFuturesMode) => {
  const follow = useMemo(
    () => (isActive ? subscribeToPair(base, quote) : noSubscription),
    [base, quote, isActive],
  );
  const ticker = useSyncExternalStore(follow, () => readTicker(base, quote));
  return parseTickerForFuturesMode({ ticker, mode: mode ?? options?.futuresMode });
};

/** Displayed live ticker for pages. Updates only while the page is visible. */
export const useDisplayedTicker = (symbol: Pair, mode?: GridFuturesMode) =>
  useRowTicker(symbol, usePageActive(), mode);
