import type { Translate } from '@/base/texts/translate';
import { day, minute, second } from '@/network/clock/spans';
import type { DateTexts } from '@/network/date/DateFormatter';
import { DateUtils } from '@/network/date/DateUtils';
import { readFailure } from './accountFailure';
import { lockTimeText } from './lockTimeText';

/** For callers outside of components, which can't call `useDateFormatter`. */
const plainDates: Pick<DateTexts, 'hour_minute' | 'year_minute'> = {
  hour_minute: (time) => DateUtils.dateFormatter(time, 'HOUR_MINUTE'),
  year_minute: (time) => DateUtils.dateFormatter(time, 'YEAR_MINUTE'),
};

/** Explains that an account is locked after too many failed attempts, and for how long if the server sends the time. */
export const lockedText = (st: Translate, failure: unknown, isSignIn = false, dates = plainDates): string => {
  const { lockTime } = readFailure(failure);
  if (!lockTime) return st('account_error_-1009');
  const duration = lockTime * second;
  // Rounded up, as the text has no seconds, and an attempt before the end fails.
  const end = Math.ceil((Date.now() + duration) / minute) * minute;
  const values = {
    time: lockTimeText(st, lockTime),
    until: duration < day ? dates.hour_minute(end) : dates.year_minute(end),
  };
  return isSignIn ? st('account_locked_sign_in', values) : st('account_locked_other', values);
};
