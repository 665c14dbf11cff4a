import { now } from '@/network/clock/now';
import { day, minute } from '@/network/clock/spans';

// A day is the user's own: from midnight to midnight of the phone's calendar, 23 or 25 hours long when the clocks change.

/** When the day of a time begins, or the one so many days later. It ends where the next one begins. */
export const startOfDay = (time: number, daysLater = 0): number => {
  const date = new Date(time);
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + daysLater).getTime();
};

export const isSameDay = (one: number, other: number): boolean => startOfDay(one) === startOfDay(other);

/** How many midnights lie between two times. */
export const daysBetween = (from: number, to: number): number => (toUtcDay(to) - toUtcDay(from)) / day;

// Servers count days with one offset, however far they go back. The phone's calendar has another one in summer than in
// winter, so that a day's own beginning would name the day before.

/** Minutes east of UTC at a time, or now: with them, days are asked for. */
export const zoneOffset = (time = now()) => -new Date(time).getTimezoneOffset();

/** When the servers' day of this date begins; `time` is any moment of the date in the phone's calendar. */
export const toZoneDay = (time: number, offset = zoneOffset()): number => {
  const date = new Date(time);
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) - offset * minute;
};

/** The midnight of the phone's calendar on the date of a servers' day. */
export const fromZoneDay = (time: number, offset = zoneOffset()): number => {
  const date = new Date(time + offset * minute);
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate()).getTime();
};

/** The same for days that a server counts in UTC, whoever asks: profits of bots and wallets, candles of a day and longer. */
export const fromUtcDay = (time: number): number => fromZoneDay(time, 0);

/** Such a day as its server names it; `time` is any moment of its date in the phone's calendar. */
export const toUtcDay = (time: number): number => toZoneDay(time, 0);
