import dayjs, { type ConfigType } from 'dayjs';
import { now } from '@/network/clock/now';

const [minute, hour, day] = [60, 3600, 86_400];

/** How long something was held, or has been until now: in its two largest units. */
export const getDateRangeDescription = (
  start: ConfigType,
  end: ConfigType = now(),
): Record<string, string | number> & { textID: string } => {
  // Clocks differ: what begins in a moment has been held for no time.
  const seconds = Math.max(0, dayjs(end).diff(start, 'second'));
  const [days, hours, min] = [
    Math.floor(seconds / day),
    Math.floor((seconds % day) / hour),
    Math.floor((seconds % hour) / minute),
  ];
  if (days) return { textID: 'holding_time_day_hour', day: days, hour: hours };
  if (hours) return { textID: 'holding_time_hour_min', hour: hours, min };
  return { textID: 'holding_time_min_s', min, s: seconds % minute };
};
