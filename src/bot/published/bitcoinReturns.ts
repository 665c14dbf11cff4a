import { forkJoin, map, of } from 'rxjs';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { Interval } from '@/market/chart/Interval';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { day, hour, minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { ReturnPoint } from './returnCurve';

/** Candle interval by the maximum length of the period. Longer ones use weekly candles. */
const candleIntervals = [
  { days: 90, interval: '1h' },
  { days: 180, interval: '12h' },
  { days: 365, interval: '1d' },
] as const;
/** Maximum number of points in the chart. */
const maxPoints = 60;

/** Times in milliseconds. */
interface Span {
  start: number;
  /** Undefined: until now. */
  end?: number;
}

const candlesOf = (interval: string, start: number, end: number) =>
  requestCandles({
    market: getDefaultExchange(),
    base: 'BTC',
    quote: 'USDT',
    interval,
    start,
    end,
  });

const priceAt = (time: number) =>
  candlesOf(Interval.minute, time, time + minute).pipe(map(([candle]) => candle?.close));

/** Returns of holding bitcoin since `start`, as fractions, for comparison with a bot. Empty if the first price is unknown. */
export const bitcoinReturns = ({ start, end }: Span): ServerQuery<ReturnPoint[]> => ({
  key: ['btcGains', start, end],
  queryFn: () => {
    const endTime = end ?? now();
    const interval = candleIntervals.find(({ days }) => endTime - start <= days * day)?.interval ?? '7d';
    return forkJoin([
      // Candles can cover days, so the first and last price are loaded with a precision of one minute.
      priceAt(start),
      // Starts at a full hour, the shortest interval, to include the candle in which a new bot started.
      candlesOf(interval, start - (start % hour), endTime),
      end === undefined ? of(undefined) : priceAt(end),
    ]).pipe(
      map(([first, candles, last]) => {
        if (!first) return [];
        const pointInterval = Math.ceil(candles.length / maxPoints);
        const prices = candles.map(({ close }, i) => {
          // A closing price is drawn at the start of the next candle.
          const next = candles[i + 1];
          return next ? { time: next.time, price: close } : { time: endTime, price: last ?? close };
        });
        // Counted from the end, so that the last point is always included.
        const sampledPrices = prices.filter((_, i) => (prices.length - 1 - i) % pointInterval === 0);
        return [{ time: start, price: first }, ...sampledPrices].map(({ time, price }) => ({
          time,
          gain: price / first - 1,
        }));
      }),
    );
  },
  // Same duration as for the bot's own chart.
  staleTime: minute,
});

export const useBTCPerformance = ({
  enabled,
  ...span
}: Span & { enabled: boolean }): readonly ReturnPoint[] => {
  const { data = [] } = useQuery({ ...bitcoinReturns(span), enabled });
  // The query returns cached data even if it is disabled.
  return enabled ? data : [];
};
