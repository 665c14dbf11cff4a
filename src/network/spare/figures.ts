import { now } from '@/network/clock/now';
import { ago, type Translate } from '@/network/date/agoTexts';
import type { DateTexts } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';
import type { Numeric } from '@/network/number/SafeDecimal';

// Spare: no page formats numbers and times in these ways currently.

/** `precision` is the maximum number of decimals. */
interface PrecisionQty<Options> {
  val: Numeric;
  $num: (value: Numeric, options: Options & { precision: number }) => string;
  precision: number;
  numOptions: Options;
}

/** Formats a quantity with the number formatter of the view. */
export const getPrecisionQty = <Options extends object>({
  val,
  $num: num,
  precision,
  numOptions,
}: PrecisionQty<Options>) => num(val, { ...numOptions, precision });

/** Age of the data on a card, such as "3 h ago", or its date after one day. */
export const agoSecondDisplay = (
  time: number,
  str: Translate,
  formats: Pick<DateTexts, 'year_minute'>,
): string => {
  const { day, hour, minute, second } = DateUtils.getTimeLasting(now() - time);
  if (day >= 1 || Number.isNaN(second)) return formats.year_minute(time);
  // The time is in the future.
  if (day < 0) return str('just_now');
  if (hour >= 1) return ago(str, hour, 'hour');
  return minute >= 1 ? ago(str, minute, 'minute') : str('just_now');
};
