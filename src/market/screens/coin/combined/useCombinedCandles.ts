import { useState } from 'react';
import { catchError, defer, EMPTY, forkJoin, map, merge, of, Subject, switchMap } from 'rxjs';
import type { KlineData } from '@/market/chart/candles/Candle';
import { QuotationService } from '@/market/chart/candles/QuotationService';
import type { Interval } from '@/market/chart/Interval';
import { getMaxTimeRange, toKlineInterval } from '@/market/chart/klineInterval';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { useLatest } from '@/market/quotation/useLatest';
import { now } from '@/network/clock/now';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { combineCandles } from './combineCandles';

interface Asked {
  base: string;
  quote: string;
  interval: Interval;
}

const requestCombined = ({ base, quote, interval: name }: Asked) =>
  defer(() => {
    const interval = toKlineInterval(name);
    const end = now();
    const start = end - getMaxTimeRange(interval, true);
    const inDollars = (coin: string) =>
      QuotationService.getKlineData(
        { exchange: EXCHANGE_VIZEDIR2, base: coin, quote: 'USDT', interval, start, end },
        true,
      );
    return forkJoin([inDollars(base), inDollars(quote)]).pipe(
      map(([first, second]): KlineData => {
        const data = combineCandles(first.data, second.data);
        return { data, hasMore: false, quote, interval };
      }),
    );
  });

/** The candles of one coin counted in another; nothing while they are on their way. */
export const useCombinedCandles = (asked: Asked) => {
  const [attempt, setAttempt] = useState(0);
  const { base, quote, interval } = asked;
  const [refreshes] = useState(() => new Subject<void>());
  const answer = useLatest([base, quote, interval, attempt].join('|'), true, () => {
    const request = requestCombined(asked).pipe(
      map((candles) => ({ candles, loadedAt: now(), hasFailed: false })),
    );
    const again = requestWithRetry(() => request, { name: 'refreshCombinedCandles', maxRetryCount: 3 });
    return merge(
      request.pipe(catchError(() => of({ candles: undefined, loadedAt: 0, hasFailed: true }))),
      refreshes.pipe(switchMap(() => again.pipe(catchError(() => EMPTY)))),
    );
  });
  return {
    candles: answer?.candles,
    loadedAt: answer?.loadedAt ?? 0,
    hasFailed: answer?.hasFailed ?? false,
    retry: () => setAttempt(attempt + 1),
    /** Loads them again, and keeps those at hand until then. */
    refresh: () => refreshes.next(),
  };
};
