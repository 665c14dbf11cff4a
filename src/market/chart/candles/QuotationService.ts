import { map, type Observable } from 'rxjs';
import { getTimeSpan, type KlineInterval } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import type { KlineData } from './Candle';
import { requestCandles } from './requestCandles';

export interface KlineRequest {
  /** The market's id. */
  exchange: string;
  base: string;
  quote: string;
  interval: KlineInterval;
  /** In milliseconds. */
  start: number;
  end: number;
}

export const QuotationService = {
  /** The candles of a stretch of time. The last one may still be open; without `withOpenCandle` it is left out then. */
  getKlineData: (request: KlineRequest, withOpenCandle = false): Observable<KlineData> => {
    const { exchange, base, quote, interval, start, end } = request;
    return requestCandles({
      market: exchange,
      base,
      quote,
      interval: interval.rest,
      start,
      end,
    }).pipe(
      map((candles) => {
        const lastStart = withOpenCandle ? Infinity : now() - getTimeSpan(interval);
        const data = candles.filter(({ time }) => time <= lastStart);
        // How long a pair has been traded is not told: whatever has candles may have older ones.
        return { data, hasMore: data.length > 0, quote, interval };
      }),
    );
  },
};
