// Spare: start times of candles, and a comparison of indicator settings. No page uses them at present.

import type { CustomIndicator } from '@/market/chart/indicators/IndicatorConfig';
import { Interval } from '@/market/chart/Interval';

const MINUTE = 60;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/** Seconds. 1 January 1970 was a Thursday. */
const firstMonday = 4 * DAY;

const timeSpans: Record<string, number> = {
  '1m': MINUTE,
  '3m': 3 * MINUTE,
  '5m': 5 * MINUTE,
  '10m': 10 * MINUTE,
  '15m': 15 * MINUTE,
  '30m': 30 * MINUTE,
  '1h': HOUR,
  '2h': 2 * HOUR,
  '4h': 4 * HOUR,
  '6h': 6 * HOUR,
  '8h': 8 * HOUR,
  '12h': 12 * HOUR,
  '1d': DAY,
  '7d': 7 * DAY,
};

/** Length of an interval in seconds, by its server code. */
export const getTickerTimeSpan = (code: string): number => timeSpans[code] ?? HOUR;

/** Intervals whose candles `toTickerLabelX` starts at a multiple of their length. */
const aligned = new Set([
  Interval.minute,
  Interval.minute_5,
  Interval.minute_15,
  Interval.minute_30,
  Interval.hour,
  Interval.hour_4,
  Interval.hour_8,
  Interval.hour_12,
  Interval.day,
]);

/**
 * Start of the candle that contains a time, both in seconds. Weeks start on Monday. Returns the time itself for all intervals but
 * weeks, months and those in `aligned`.
 */
export const toTickerLabelX = (time: number, interval: Interval): number => {
  if (aligned.has(interval)) return time - (time % getTickerTimeSpan(interval));
  if (interval === Interval.day_7) return time - ((time - firstMonday) % (7 * DAY));
  if (interval !== Interval.month) return time;
  const date = new Date(time * 1000);
  return Date.UTC(date.getUTCFullYear(), date.getUTCMonth()) / 1000;
};

const areEqual = <T>(one: T[], other: T[]) =>
  one.length === other.length && one.every((value, i) => value === other[i]);

/** Ignores values that only one of the two has. */
const areCompatible = <T>(one?: T[], other?: T[]) => !one || !other || areEqual(one, other);

/** Compares two lists of settings. Their order makes no difference. */
export const indicatorValuesAreEqual = (list: CustomIndicator[], others: CustomIndicator[]): boolean =>
  list.length === others.length &&
  list.every(({ indicator, values, disables, colors }) => {
    const other = others.find((entry) => entry.indicator === indicator);
    return (
      other !== undefined &&
      areEqual(values, other.values) &&
      areCompatible(disables, other.disables) &&
      areCompatible(colors, other.colors)
    );
  });
