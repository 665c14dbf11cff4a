import { now } from '@/network/clock/now';
import { type TradeWeek, weekdays } from './tradeTimeRule';

const offset = -5 * 3_600_000;

/** Weekday and time of day, "09:30", on the UTC−5 calendar. */
const readCalendar = (time: number) => {
  const date = new Date(time + offset);
  return { day: weekdays[date.getUTCDay()] ?? 'sun', clock: date.toISOString().slice(11, 16) };
};

/** Reads the present moment on the calendar of the US stock markets. */
export const TimeConverter = {
  outsideOfGMTMinus5WeekDays: (time = now()): boolean => ['sat', 'sun'].includes(readCalendar(time).day),

  /** Whether a market with these hours is closed. */
  outsideOfGMTMinus5ParticularTime: ({ weeks }: { weeks: TradeWeek }, time = now()): boolean => {
    const { day, clock } = readCalendar(time);
    return !weeks[day]?.trade.some(({ start, end }) => start <= clock && clock < end);
  },
};
