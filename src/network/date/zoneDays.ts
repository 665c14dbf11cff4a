import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';

// Servers count days with one offset, however far they go back. The phone's calendar has another one in summer than in
// winter, so that a day's own beginning would name the day before.

/** Minutes east of UTC with which days are asked for. */
export const zoneOffset = () => -new Date(now()).getTimezoneOffset();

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
