// Spare: no page formats times in this way currently.

import { ago, type Translate } from '@/base/texts/agoTexts';
import { now } from '@/network/clock/now';
import type { DateTexts } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';

/** Age of the data on a card, such as "3 h ago", or its date after one day. */
export const agoSecondDisplay = (
  time: number,
  str: Translate,
  formats: Pick<DateTexts, 'year_minute'>,
): string => {
  const { day, hour, minute, second } = DateUtils.getTimeLasting(now() - time);
  if (day >= 1 || Number.isNaN(second)) return formats.year_minute(time);
  // A negative age means that the clocks of device and server differ slightly.
  if (day < 0) return str('just_now');
  if (hour >= 1) return ago(str, hour, 'hour');
  return minute >= 1 ? ago(str, minute, 'minute') : str('just_now');
};
