import { useState } from 'react';
import { catchError, defer, EMPTY, forkJoin, map, merge, of, Subject, switchMap } from 'rxjs';
import type { KlineData } from '@/market/chart/candles/Candle';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import type { Interval } from '@/market/chart/Interval';
import { getMaxTimeRange, toKlineInterval } from '@/market/chart/klineInterval';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { useLatestValue } from '@/market/quotation/useLatestValue';
import { now } from '@/network/clock/now';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { combineCandles } from './combineCandles';

interface Options {
  base: string;
  quote: string;
  interval: Interval;
}

const requestCombined = ({ base, quote, interval: name }: Options) =>
  defer(() => {
    const interval = toKlineInterval(name);
    const end = now();
    // `true`: 1500 candles instead of 500.
    const start = end - getMaxTimeRange(interval, true);
    const candlesInUsdt = (coin: string) =>
      // `EXCHANGE_VIZEDIR2` is the app's own exchange.
      QuotationService.getKlineData(
        { exchange: EXCHANGE_VIZEDIR2, base: coin, quote: 'USDT', interval, start, end },
        // Includes the current candle.
        true,
      );
    return forkJoin([candlesInUsdt(base), candlesInUsdt(quote)]).pipe(
      map(([first, second]): KlineData => {
        const data = combineCandles(first.data, second.data);
        return { data, hasMore: false, quote, interval };
      }),
    );
  });

/** Candles of one coin in another, calculated from their prices in USDT. Undefined while loading. */
export const useCombinedCandles = (options: Options) => {
  const [attempt, setAttempt] = useState(0);
  const { base, quote, interval } = options;
  const [refreshes] = useState(() => new Subject<void>());
  // `true`: subscribes at once.
  const result = useLatestValue([base, quote, interval, attempt].join('|'), true, () => {
    const request = requestCombined(options).pipe(
      map((candles) => ({ candles, loadedAt: now(), hasFailed: false })),
    );
    const retriedRequest = requestWithRetry(() => request, {
      name: 'refreshCombinedCandles',
      maxRetryCount: 3,
    });
    return merge(
      request.pipe(catchError(() => of({ candles: undefined, loadedAt: 0, hasFailed: true }))),
      refreshes.pipe(switchMap(() => retriedRequest.pipe(catchError(() => EMPTY)))),
    );
  });
  return {
    candles: result?.candles,
    loadedAt: result?.loadedAt ?? 0,
    hasFailed: result?.hasFailed ?? false,
    /** Repeats the first request. Call it after an error, as it removes the current candles. */
    retry: () => setAttempt(attempt + 1),
    /** Reloads the candles. The current ones stay until then, and if it fails. */
    refresh: () => refreshes.next(),
  };
};
