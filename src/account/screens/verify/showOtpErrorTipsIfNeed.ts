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
  showExplanation({ title: $st('verify_clock_title'), content: $st('verify_clock_text') });
  return true;
};
