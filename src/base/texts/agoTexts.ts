import { now } from '@/network/clock/now';
import type { DateTexts } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';
import type { DateFormat } from '@/network/date/formats';

export type Translate = (id: string, values?: Record<string, string>) => string;

/** Such as "3 h ago". `unit`: "day", "hour", "minute" or "second". */
export const ago = (str: Translate, count: number, unit: string) =>
  str('create_time_ago', { time: count + str(`grid_order_lasting_${unit}`) });

/** Age of a comment, or its date after a week. `time` is in milliseconds, like all times here. */
export const commentAgoSecondDisplay = (
  time: number,
  str: Translate,
  dateFormatter: (time: number, format: DateFormat) => string,
): string => {
  const { day, hour, minute, second } = DateUtils.getTimeLasting(now() - time);
  if (day >= 7 || Number.isNaN(second)) return dateFormatter(time, 'YEAR_DAY');
  if (day >= 1) return ago(str, day, 'day');
  // The time is in the future.
  if (day < 0) return str('just_now');
  if (hour >= 1) return ago(str, hour, 'hour');
  return minute >= 1 ? ago(str, minute, 'minute') : str('just_now');
};

/**
 * Age of the last profits of a lock-fund grid ("eb" in names), a long-term grid whose coin balance is part of its result. Returns
 * their date after three days.
 */
export const ebArbitrageAgoSecondDisplay = (
  time: number,
  str: Translate,
  formats: Pick<DateTexts, 'month_minute'>,
): string => {
  const { day, hour, minute } = DateUtils.getTimeLasting(Math.max(0, now() - time));
  if (day >= 3) return formats.month_minute(time);
  if (day >= 1) return day === 1 ? str('signal_history_time_day1') : ago(str, day, 'day');
  if (hour >= 1) return ago(str, hour, 'hour');
  return minute >= 1 ? ago(str, minute, 'minute') : str('just_now');
};
