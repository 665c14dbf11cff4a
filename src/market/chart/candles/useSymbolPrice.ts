import { useEffect, useState } from 'react';
import { Interval } from '@/market/chart/Interval';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { minute } from '@/network/clock/spans';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { requestCandles } from './requestCandles';

/**
 * Price of a pair at a past minute. `value` is undefined if nothing was traded or the request has failed. `time`: milliseconds;
 * `loading` stays true without it.
 */
export const useSymbolPrice = (base: string, quote: string, time?: number) => {
  const requestKey = `${base}/${quote}/${time}`;
  const [response, setResponse] = useState<{ key: string; value?: number }>();

  useEffect(() => {
    if (!time) return undefined;
    // `EXCHANGE_VIZEDIR2` is the app's own exchange. `from` is only used for the server's statistics.
    const query = { market: EXCHANGE_VIZEDIR2, base, quote, interval: Interval.minute, from: 'web' } as const;
    const request = requestWithRetry(() => requestCandles({ ...query, start: time, end: time + minute }), {
      name: 'querySymbolPerformance',
      maxRetryCount: 3,
    }).subscribe({
      next: ([candle]) => setResponse({ key: requestKey, value: candle?.close }),
      error: () => setResponse({ key: requestKey }),
    });
    return () => request.unsubscribe();
  }, [requestKey, base, quote, time]);

  const isCurrent = response?.key === requestKey;
  return { value: isCurrent ? response.value : undefined, loading: !isCurrent };
};
