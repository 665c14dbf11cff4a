import { map, type Observable } from 'rxjs';
import { getTimeSpan, type IntervalCodes } from '@/market/chart/klineInterval';
import { now } from '@/network/clock/now';
import type { KlineData } from './Candle';
import { requestCandles } from './requestCandles';

export interface KlineRequest {
  /** Id of the exchange. */
  exchange: string;
  base: string;
  quote: string;
  interval: IntervalCodes;
  /** Milliseconds, as is `end`. */
  start: number;
  end: number;
}

export const QuotationService = {
  /** Loads the candles of a time range. Without `withOpenCandle`, the current candle is left out until it closes. */
  getKlineData: (request: KlineRequest, withOpenCandle = false): Observable<KlineData> => {
    const { exchange, base, quote, interval, start, end } = request;
    return requestCandles({
      market: exchange,
      base,
      quote,
      // The server's code for the interval.
      interval: interval.rest,
      start,
      end,
    }).pipe(
      map((candles) => {
        const lastStart = withOpenCandle ? Infinity : now() - getTimeSpan(interval);
        const data = candles.filter(({ time }) => time <= lastStart);
        // The server doesn't return when trading began, so only an empty response ends the history.
        return { data, hasMore: data.length > 0, quote, interval };
      }),
    );
  },
};
