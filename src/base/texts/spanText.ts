import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { $st } from './translate';

// Durations in words. For countdowns such as "03:12:44", see `countdownText`.

export interface SpanStyle {
  withSeconds?: boolean;
  /** Omits minutes from one day on. */
  isRough?: boolean;
}

/** Formats a duration in milliseconds: "1 d 3 h 20 min". Unknown ones read "--". */
export const spanText = (time: number, { withSeconds, isRough }: SpanStyle = {}): string => {
  if (Number.isNaN(time)) return '--';
  const { day, hour, minute, second } = DateUtils.getTimeLasting(time);
  // 0 minutes appear only if there is no other unit.
  const hasMinutes = minute > 0 || !(withSeconds || day || hour);
  const omitsMinutes = isRough && day > 0;
  const parts = [
    day > 0 && `${day}${$st('grid_order_lasting_day')}`,
    hour > 0 && `${hour}${$st('grid_order_lasting_hour')}`,
    hasMinutes && !omitsMinutes && `${minute}${$st('grid_order_lasting_minute')}`,
    withSeconds && `${second}${$st('grid_order_lasting_second')}`,
  ];
  return parts.filter(Boolean).join(' ');
};

/** Formats a duration in days only, "21 d", or in hours if it is shorter than a day. */
export const daysOrHours = (time: number): string => {
  const { day, hour } = DateUtils.getTimeLasting(Math.max(0, time));
  return day ? `${day}${$st('grid_order_lasting_day')}` : `${hour}${$st('grid_order_lasting_hour')}`;
};

/** Time since `startTime` in days or hours. */
export const ageText = (startTime: number): string => (startTime ? daysOrHours(now() - startTime) : '--');

/**
 * Units of a countdown with two digits each, so that their width stays constant: "03 h", "05 min". `allHours` includes the days.
 */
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
