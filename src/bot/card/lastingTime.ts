import { $st } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';
import { unknown } from './figureTexts';

interface Style {
  withSeconds?: boolean;
  /** After a day, nobody counts minutes. */
  isRough?: boolean;
}

/** A span of time: "1 d 3 h 20 min". */
export const spanText = (time: number, { withSeconds, isRough }: Style = {}): string => {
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

interface Life extends Style {
  isRunning: boolean;
  /** It runs, but its trigger price has not come yet. */
  isWaiting?: boolean;
  /** Milliseconds. */
  startTime: number;
  /** Of a bot that has ended. */
  endTime?: number;
  label?: string;
}

/** How long a bot has been running, or ran: "Running for 1 d 3 h 20 min"; "--" where its beginning or its end isn't told. */
export const getOrderLastingTimeShortVersion = (life: Life): string => {
  const { isRunning, isWaiting, startTime, endTime = Number.NaN, label = $st('lasting') } = life;
  if (isRunning && isWaiting) return $st('grid_order_isnot_running');
  const time = Math.max(0, (isRunning ? now() : endTime) - startTime);
  if (Number.isNaN(time)) return `${label} ${unknown}`;
  return `${label} ${spanText(time, life)}`;
};

/** In its largest unit alone: "21 d", and on the first day "16 h". */
export const daysOrHours = (time: number): string => {
  const { day, hour } = DateUtils.getTimeLasting(Math.max(0, time));
  return day ? `${day}${$st('grid_order_lasting_day')}` : `${hour}${$st('grid_order_lasting_hour')}`;
};

/** How old something is, in the same way. */
export const ageOf = (startTime: number): string => (startTime ? daysOrHours(now() - startTime) : unknown);
