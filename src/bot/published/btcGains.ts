import { forkJoin, map, of } from 'rxjs';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { Interval } from '@/market/chart/Interval';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { day, hour, minute } from '@/network/clock/spans';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { GainPoint } from './gainCurve';

/** How finely the price is asked for, by how long it is looked at. */
const steps = [
  { days: 90, interval: '1h' },
  { days: 180, interval: '12h' },
  { days: 365, interval: '1d' },
] as const;
/** More than these can't be told apart on a phone. */
const mostDrawn = 60;

/** Milliseconds. */
interface Span {
  start: number;
  /** Nothing for up to now. */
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

/** What bitcoin has gained in a time, for whoever would rather have held that. */
export const btcGains = ({ start, end }: Span): Question<GainPoint[]> => ({
  key: ['btcGains', start, end],
  ask: () => {
    const until = end ?? now();
    const interval = steps.find(({ days }) => until - start <= days * day)?.interval ?? '7d';
    return forkJoin([
      // Candles can be days long: where the line begins and ends, the minute counts.
      priceAt(start),
      // None is shorter than an hour, so the one in which a young bot began is there as well.
      candlesOf(interval, start - (start % hour), until),
      end === undefined ? of(undefined) : priceAt(end),
    ]).pipe(
      map(([first, candles, last]) => {
        if (!first) return [];
        const each = Math.ceil(candles.length / mostDrawn);
        const prices = candles.map(({ close }, i) => {
          const next = candles[i + 1];
          return next ? { time: next.time, price: close } : { time: until, price: last ?? close };
        });
        // Counted from the end: what it has come to is always there.
        const drawn = prices.filter((_, i) => (prices.length - 1 - i) % each === 0);
        return [{ time: start, price: first }, ...drawn].map(({ time, price }) => ({
          time,
          gain: price / first - 1,
        }));
      }),
    );
  },
  // As long as the bot's own curve.
  freshFor: minute,
});

export const useBTCPerformance = ({
  enabled,
  ...span
}: Span & { enabled: boolean }): readonly GainPoint[] => {
  const { data = [] } = useQuery({ ...btcGains(span), enabled });
  // What was asked for before is remembered.
  return enabled ? data : [];
};
