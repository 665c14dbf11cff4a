import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';

// Days last from midnight to midnight in the device's time zone. When daylight saving time starts or ends, they have 23 or 25
// hours.

/** Start of the day that contains a time, or of the day `daysLater`. */
export const startOfDay = (time: number, daysLater = 0): number => {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater).getTime();
};

export const isSameDay = (one: number, other: number): boolean => startOfDay(one) === startOfDay(other);

/** Number of midnights between two times. */
export const daysBetween = (from: number, to: number): number => (toUtcDay(to) - toUtcDay(from)) / day;

// Requests for daily values contain the current UTC offset. Servers apply it to all days, also to those before the last switch of
// daylight saving time: in winter, they count summer days from 1:00 to 1:00 of the user's time. If the app sent the user's
// midnight of such a day, it would get the day before. The functions below therefore convert between the user's midnight and the
// start of the server's day ("zone day") with the same date.

/** Minutes ahead of UTC, now or at a given time. Sent with requests for days. */
export const zoneOffset = (time = now()) => -new Date(time).getTimezoneOffset();

/** Start of the server's day. `time` is any time on the same date, in the device's time zone. */
export const toZoneDay = (time: number, offset = zoneOffset()): number => {
  const date = new Date(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - offset * minute;
};

/** The reverse of `toZoneDay`: the user's midnight for the start of a server's day. */
export const fromZoneDay = (time: number, offset = zoneOffset()): number => {
  const date = new Date(time + offset * minute);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()).getTime();
};

/** Same as `fromZoneDay` for days that servers count in UTC: profits of bots and wallets, and candles of a day or longer. */
export const fromUtcDay = (time: number): number => fromZoneDay(time, 0);

/** Start of a day in UTC. `time` is any time on that date, in the device's time zone. */
export const toUtcDay = (time: number): number => toZoneDay(time, 0);
