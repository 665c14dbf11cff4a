import { now } from '@/network/clock/now';
import { startOfDay } from '@/network/date/days';

/**
 * Start of the period for which price changes are shown: midnight in UTC (0) or in the device's time zone (other numbers). Null
 * or undefined for changes within the last 24 hours.
 */
export type TimeZoneTag = number | null | undefined;

export const isValueValid = <T>(value: T): value is NonNullable<T> => value !== null && value !== undefined;

/**
 * Midnight at the start of the current day in the selected time zone, in milliseconds. `days` adds days. Undefined for 24-hour
 * changes.
 */
export const deriveTimestamp = (tag: TimeZoneTag, days = 0): number | undefined => {
  if (!isValueValid(tag)) return undefined;
  const time = now();
  const date = new Date(time);
  return tag === 0
    ? Date.UTC(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate() + days)
    : startOfDay(time, days);
};

/** `deriveTimestamp` in seconds. */
export const deriveTimeSecond = (tag: TimeZoneTag): number | undefined => {
  const time = deriveTimestamp(tag);
  return time === undefined ? undefined : Math.floor(time / 1000);
};
