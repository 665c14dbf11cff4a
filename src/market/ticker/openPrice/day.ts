import { startOfDay } from '@/network/date/days';

/** The chosen time zone: 0 for UTC, any other number for the phone's own; nothing when the 24-hour change is shown. */
export type TimeZoneTag = number | null | undefined;

export const isValueValid = <T>(value: T): value is NonNullable<T> => value !== null && value !== undefined;

/** When the current day began in the chosen time zone, or another day so many days later. */
export const deriveTimestamp = (tag: TimeZoneTag, days = 0): number | undefined => {
  if (!isValueValid(tag)) return undefined;
  const now = new Date();
  return tag === 0
    ? Date.UTC(now.getUTCFullYear(), now.getUTCMonth(), now.getUTCDate() + days)
    : startOfDay(now.getTime(), days);
};

/** The same for the current day, in whole seconds. */
export const deriveTimeSecond = (tag: TimeZoneTag): number | undefined => {
  const time = deriveTimestamp(tag);
  return time === undefined ? undefined : Math.floor(time / 1000);
};
