import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

type Translate = (id: string, values?: Record<string, string | number>) => string;

/**
 * How long it is until a time, in days or else hours; nothing without one.
 *
 * @public
 */
export const remainTime = (
  deadline: number | undefined,
  translate: Translate,
  dayKey: string,
  hourKey: string,
  underAnHourKey: string,
  endedKey?: string,
): string | undefined => {
  if (!deadline) return undefined;
  const remaining = deadline - now();
  if (remaining <= 0) return endedKey ? translate(endedKey) : '';
  const { day, hour } = DateUtils.getTimeLasting(remaining);
  if (day > 0) return translate(dayKey, { day });
  return hour > 0 ? translate(hourKey, { hour }) : translate(underAnHourKey);
};
