import dayjs, { type Dayjs } from 'dayjs';
import { now } from '@/network/clock/now';

const partsOf = (date: Dayjs) => ({ year: date.year(), month: date.month() + 1, day: date.date() });

/** Today, and the same day a month later; a shorter month ends before it. */
export const getCurrentAndNextMonth = () => {
  const today = dayjs(now());
  const [current, next] = [partsOf(today), partsOf(today.add(1, 'month'))];
  return { current, next, isNextMonthCrossYear: next.year > current.year };
};

/** "Mar" in English; languages that count their months get the number. */
export const getMonthName = (month: number, locale: string): string =>
  locale.startsWith('en')
    ? new Intl.DateTimeFormat('en-US', { month: 'short', timeZone: 'UTC' }).format(Date.UTC(2000, month - 1))
    : String(month);
