import { map } from 'rxjs';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { now } from '@/network/clock/now';
import { inSeconds, minute, second } from '@/network/clock/spans';
import { useQuery } from '@/network/query/useQuery';
import { getAppropriateQuote } from './productRules';

// Price chart of the pair in which a dual investment is made.

export const LineIntervalType = {
  _1m: '1m',
  _3m: '3m',
  _5m: '5m',
  _15m: '15m',
  _30m: '30m',
  _1h: '1h',
  _2h: '2h',
  _4h: '4h',
  _6h: '6h',
  _8h: '8h',
  _12h: '12h',
  _1d: '1d',
  _7d: '7d',
  _30d: '30d',
} as const;
type LineIntervalType = (typeof LineIntervalType)[keyof typeof LineIntervalType];

const seconds = { m: inSeconds.minute, h: inSeconds.hour, d: inSeconds.day };
const secondsOf = (type: LineIntervalType): number => {
  const unit = type.endsWith('m') ? 'm' : type.endsWith('h') ? 'h' : 'd';
  return parseInt(type, 10) * seconds[unit];
};
/** Candle intervals in seconds, ascending. */
export const LineInterval = Object.values(LineIntervalType).map((type) => ({ type, value: secondsOf(type) }));

/** Some services return seconds, others milliseconds. */
const toSeconds = (time: number) => (time >= 1_000_000_000_000 ? Math.round(time / 1000) : time);

/**
 * Time range of the chart in seconds, and the candle interval that gives at least fifty points. With `hasStart`, the chart starts
 * at `startTime`. Without it, the chart shows as much time before now as is left until the end: if a product ends in 3 days, it
 * starts 3 days ago.
 */
export const lineSpan = (startTime?: number, endTime?: number, hasStart = true) => {
  const isIncomplete = !endTime || (hasStart && !startTime);
  if (isIncomplete) return { interval: LineIntervalType._1h, start: 0, end: 0 };
  const currentTime = Math.floor(now() / 1000);
  const end = toSeconds(endTime);
  const start = hasStart ? toSeconds(Number(startTime)) : currentTime - (end - currentTime);
  const step = (end - start) / 50;
  const suitableInterval = LineInterval.findLast(({ value }) => value < step);
  return { interval: suitableInterval?.type ?? LineIntervalType._1m, start, end };
};

export interface LinePoint {
  /** Seconds. */
  x: number;
  y: number;
}

/** Leaves out points that would almost overlap: of several within `minDistance` seconds, the last one stays. */
export const spacedPoints = (points: readonly LinePoint[], minDistance: number): LinePoint[] => {
  const kept: LinePoint[] = [];
  for (const point of points.toReversed()) {
    const next = kept.at(-1);
    if (!next || next.x - point.x >= minDistance) kept.push(point);
  }
  return kept.toReversed();
};

interface LineRequest {
  base: string;
  quote: string;
  start_time?: number;
  end_time?: number;
  interval?: LineIntervalType;
}

/**
 * Loads the price chart. For `hasStart`, see `lineSpan`. `line` can contain seconds or milliseconds; all returned times are in
 * seconds.
 */
export const useDualPolyline = (line: LineRequest | undefined, hasStart = true, enabled = true) => {
  const { base = '', quote = '', start_time, end_time } = line ?? {};
  const { data, isLoading } = useQuery({
    key: ['earnDual', 'line', line, hasStart],
    queryFn: () => {
      const { interval: suitableInterval, start, end } = lineSpan(start_time, end_time, hasStart);
      const interval = line?.interval ?? suitableInterval;
      const currentTime = Math.floor(now() / 1000);
      return requestCandles({
        market: getDefaultExchange(),
        base,
        quote: getAppropriateQuote(quote),
        interval,
        // Includes the candle in which the chart starts.
        start: (start - secondsOf(interval)) * second,
        end: Math.min(end, currentTime) * second,
      }).pipe(
        map((candles) => ({
          start,
          end,
          points: candles
            // The first candle begins before the chart, so its point is moved to the start.
            .map(({ time, close }) => ({ x: Math.max(time / 1000, start), y: close }))
            .filter(({ x }) => x <= currentTime),
        })),
      );
    },
    enabled: enabled && line !== undefined,
    refetchInterval: minute,
  });
  return { isLoading, points: data?.points ?? [], start: data?.start ?? 0, end: data?.end ?? 0 };
};
