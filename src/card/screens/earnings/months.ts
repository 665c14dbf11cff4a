import dayjs, { type Dayjs } from 'dayjs';
import { now } from '@/network/clock/now';

const partsOf = (date: Dayjs) => ({ year: date.year(), month: date.month() + 1, day: date.date() });

/** Today, and the same day of the next month, or its last day if it is shorter. */
export const getCurrentAndNextMonth = () => {
  const today = dayjs(now());
  const [current, next] = [partsOf(today), partsOf(today.add(1, 'month'))];
  return { current, next, isNextMonthCrossYear: next.year > current.year };
};

/** Name of a month within a sentence: "Mar" in English, "März" in German. */
export const getMonthName = (month: number, locale: string): string =>
  new Intl.DateTimeFormat(locale, {
    month: locale.startsWith('en') ? 'short' : 'long',
    timeZone: 'UTC',
  }).format(Date.UTC(2000, month - 1));
