import { useEffect, useState } from 'react';
import { Interval } from '@/market/chart/Interval';
import { EXCHANGE_VIZEDIR2 } from '@/market/quotation/exchanges';
import { minute } from '@/network/clock/spans';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { requestCandles } from './requestCandles';

/** A pair's price at a past minute. An answer only counts for the pair and time that it was asked for. */
export const useSymbolPrice = (base: string, quote: string, time?: number) => {
  const asked = `${base}/${quote}/${time}`;
  const [answer, setAnswer] = useState<{ to: string; value?: number }>();

  useEffect(() => {
    if (!time) return undefined;
    const query = { market: EXCHANGE_VIZEDIR2, base, quote, interval: Interval.minute, from: 'web' } as const;
    const request = requestWithRetry(() => requestCandles({ ...query, start: time, end: time + minute }), {
      name: 'querySymbolPerformance',
      maxRetryCount: 3,
    }).subscribe({
      next: ([candle]) => setAnswer({ to: asked, value: candle?.close }),
      error: () => setAnswer({ to: asked }),
    });
    return () => request.unsubscribe();
  }, [asked, base, quote, time]);

  const isAnswered = answer?.to === asked;
  return { value: isAnswered ? answer.value : undefined, loading: !isAnswered };
};
