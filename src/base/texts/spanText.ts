import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { $st } from './translate';

// Spans of time in words. Clocks that count down, "03:12:44", have `countdownText`.

export interface SpanStyle {
  withSeconds?: boolean;
  /** After a day, nobody counts minutes. */
  isRough?: boolean;
}

/** "1 d 3 h 20 min"; "--" where it isn't known. */
export const spanText = (time: number, { withSeconds, isRough }: SpanStyle = {}): string => {
  if (Number.isNaN(time)) return '--';
  const { day, hour, minute, second } = DateUtils.getTimeLasting(time);
  const parts = [
    day > 0 && `${day}${$st('grid_order_lasting_day')}`,
    hour > 0 && `${hour}${$st('grid_order_lasting_hour')}`,
    !(isRough && day > 0) &&
      (minute > 0 || !(withSeconds || day || hour)) &&
      `${minute}${$st('grid_order_lasting_minute')}`,
    withSeconds && `${second}${$st('grid_order_lasting_second')}`,
  ];
  return parts.filter(Boolean).join(' ');
};

/** In its largest unit alone: "21 d", and on the first day "16 h". */
export const daysOrHours = (time: number): string => {
  const { day, hour } = DateUtils.getTimeLasting(Math.max(0, time));
  return day ? `${day}${$st('grid_order_lasting_day')}` : `${hour}${$st('grid_order_lasting_hour')}`;
};

/** How old something is, in the same way. */
export const ageOf = (startTime: number): string => (startTime ? daysOrHours(now() - startTime) : '--');

/** What is left of a time, in two digits each, so that a countdown stands still: "03 h", "05 min". */
export const countdownUnits = (left: number) => {
  const { day, hour, minute, second } = DateUtils.getFormatTimeLasting(left);
  const allHours = day === '00' ? hour : String(Number(day) * 24 + Number(hour));
  return {
    days: day + $st('grid_order_lasting_day'),
    hours: hour + $st('grid_order_lasting_hour'),
    allHours: allHours + $st('grid_order_lasting_hour'),
    minutes: minute + $st('grid_order_lasting_minute'),
    seconds: second + $st('grid_order_lasting_second'),
  };
};
