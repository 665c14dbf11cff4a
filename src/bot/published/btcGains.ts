import { map } from 'rxjs';
import { requestCandles } from '@/market/chart/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import type { GainPoint } from './gainCurve';

const hour = 3_600_000;
const day = 24 * hour;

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
  end: number;
}

/** What bitcoin has gained in a time, for whoever would rather have held that. It is asked for once an hour. */
export const btcGains = (span: Span): Question<GainPoint[]> => {
  const start = Math.floor(span.start / hour) * hour;
  const end = Math.floor(span.end / hour) * hour;
  const interval = steps.find(({ days }) => end - start <= days * day)?.interval ?? '7d';
  return {
    key: ['btcGains', start, end],
    ask: () =>
      requestCandles({
        market: getDefaultExchange(),
        base: 'BTC',
        quote: 'USDT',
        interval,
        start: start / 1000,
        end: end / 1000,
      }).pipe(
        map((candles) => {
          const first = candles[0]?.close ?? 0;
          const each = Math.ceil(candles.length / mostDrawn);
          // Counted from the end: what it has come to is always there.
          return candles
            .filter((_, i) => i === 0 || (candles.length - 1 - i) % each === 0)
            .map(({ time, close }) => ({ time: time / 1000, gain: close / first - 1 }));
        }),
      ),
    freshFor: hour,
  };
};

export const useBTCPerformance = ({ enabled, ...span }: Span & { enabled: boolean }): readonly GainPoint[] =>
  useQuery({ ...btcGains(span), enabled }).data ?? [];
