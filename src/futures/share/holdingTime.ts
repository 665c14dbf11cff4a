import dayjs, { type ConfigType } from 'dayjs';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

/** How long something was held, or has been until now: in its two largest units. */
export const getDateRangeDescription = (
  start: ConfigType,
  end: ConfigType = now(),
): Record<string, string | number> & { textID: string } => {
  // Clocks differ: what begins in a moment has been held for no time.
  const { day, hour, minute: min, second: s } = DateUtils.getTimeLasting(Math.max(0, dayjs(end).diff(start)));
  if (day) return { textID: 'holding_time_day_hour', day, hour };
  if (hour) return { textID: 'holding_time_hour_min', hour, min };
  return { textID: 'holding_time_min_s', min, s };
};
