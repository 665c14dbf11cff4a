import { readFailure } from '@/account/errors/accountFailure';
import { $st } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { wrongAuthenticatorCode } from './step/codeErrors';

/**
 * Milliseconds. Codes change every 30 seconds, and the server also accepts the adjacent ones, so a larger offset makes most codes
 * invalid.
 */
const maxClockOffset = 45_000;

/**
 * If a wrong device clock explains the invalid code, informs the user and returns true. `clockOffset`: milliseconds by which the
 * device's clock is ahead.
 */
export const showOtpErrorTipsIfNeed = (failure: unknown, clockOffset: number): boolean => {
  if (readFailure(failure).code !== wrongAuthenticatorCode || Math.abs(clockOffset) < maxClockOffset)
    return false;
  const seconds = Math.round(Math.abs(clockOffset) / 1000);
  const values = { minutes: Math.max(1, Math.round(seconds / 60)) };
  const text = clockOffset > 0 ? $st('verify_clock_ahead', values) : $st('verify_clock_behind', values);
  showExplanation({ title: $st('verify_clock_title'), content: text });
  return true;
};
