// Simulates the trading hours of stocks.

import { hour } from '../../core/spans';

const session = { trade: [{ start: '09:30', end: '16:00' }] };

/** Trading hours of stocks, in the time zone of their exchange. Simplified: without daylight saving time and holidays. */
export const stockHours = {
  tz: 'UTC-5',
  weeks: { mon: session, tue: session, wed: session, thu: session, fri: session },
};

export const areStocksTraded = (time: number): boolean => {
  // Shifted, so that the UTC methods return the exchange's local time.
  const date = new Date(time - 5 * hour);
  const clock = date.toISOString().slice(11, 16);
  const isWeekday = date.getUTCDay() % 6 !== 0;
  return isWeekday && clock >= '09:30' && clock < '16:00';
};

const halfHour = 1_800_000;
/** Next time when stocks are traded; the given time if they are traded then. */
export const stocksTradedFrom = (time: number): number => {
  // Trading starts on a half hour, so no other times need to be checked.
  let from = time;
  while (!areStocksTraded(from)) from = (Math.floor(from / halfHour) + 1) * halfHour;
  return from;
};
