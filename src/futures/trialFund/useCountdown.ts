import { useStr } from '@/base/texts/translate';
import { useServerTime } from '@/component/hooks/timing';
import { minute } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';

/** Time until `expiry` (server time in milliseconds), such as "2 d 3 h". Empty after the end, and if no end is known. */
export const useCountdown = (expiry = 0): string => {
  const st = useStr();
  const time = useServerTime(expiry > 0 ? minute : undefined);
  if (!(expiry > time)) return '';
  const { day, hour, minute: min } = DateUtils.getTimeLasting(expiry - time);
  if (day) return st('holding_time_day_hour', { day, hour });
  if (hour) return st('holding_time_hour_min', { hour, min });
  return st('common_time_minute', { minute: Math.max(min, 1) });
};
