import { map } from 'rxjs';
import { Interval } from '@/market/chart/Interval';
import { getTimeSpan, toKlineInterval } from '@/market/chart/klineInterval';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import type { Candle } from './Candle';
import { QuotationService } from './QuotationService';

/** Enough for a small chart. */
const maxCandles = 100;
const { minute_15, hour, hour_2, hour_4, hour_8, day_7 } = Interval;
const intervals = [minute_15, hour, hour_2, hour_4, hour_8, Interval.day, day_7].map((candidate) =>
  toKlineInterval(candidate),
);

/** Loads a pair's price history of the given days, by default until now: at most 100 candles, oldest first. */
export const pastPrices = (
  { base, quote }: { base: string; quote: string },
  days: number,
  until?: number,
): ServerQuery<Candle[]> => ({
  key: ['pastPrices', base, quote, days, until],
  queryFn: () => {
    const [end, length] = [until ?? now(), days * day];
    const interval =
      intervals.find((candidate) => getTimeSpan(candidate) * maxCandles >= length) ?? toKlineInterval(day_7);
    const request = { exchange: getDefaultExchange(), base, quote, interval, start: end - length, end };
    // `true` includes the current candle.
    return QuotationService.getKlineData(request, true).pipe(map(({ data }) => data));
  },
  staleTime: 5 * minute,
});
