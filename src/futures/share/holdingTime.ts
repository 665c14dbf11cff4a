import dayjs, { type ConfigType } from 'dayjs';
import { now } from '@/network/clock/now';
import { DateUtils } from '@/network/date/DateUtils';

/** Duration in two units, as the id of a text with its values. Ends now by default. */
export const getDateRangeDescription = (
  start: ConfigType,
  end: ConfigType = now(),
): Record<string, string | number> & { textID: string } => {
  // A start in the future, caused by different clocks, counts as now.
  const { day, hour, minute: min, second: s } = DateUtils.getTimeLasting(Math.max(0, dayjs(end).diff(start)));
  if (day) return { textID: 'holding_time_day_hour', day, hour };
  if (hour) return { textID: 'holding_time_hour_min', hour, min };
  return { textID: 'holding_time_min_s', min, s };
};
