import { readFailure } from '@/account/errors/accountFailure';
import { $st } from '@/base/texts/translate';
import { showExplanation } from '@/component/alert/showExplanation';
import { wrongAuthenticatorCode } from './step/refusal';

/** An authenticator's code holds for half a minute, and the server takes the ones beside it too. */
const mostOff = 45_000;

/** A phone whose clock is wrong makes wrong codes. Says whether that is so, and tells the user what to do. */
export const showOtpErrorTipsIfNeed = (failure: unknown, clockOffset: number): boolean => {
  if (readFailure(failure).code !== wrongAuthenticatorCode || Math.abs(clockOffset) < mostOff) return false;
  const seconds = Math.round(Math.abs(clockOffset) / 1000);
  const values = { minutes: Math.max(1, Math.round(seconds / 60)) };
  const text = clockOffset > 0 ? $st('verify_clock_ahead', values) : $st('verify_clock_behind', values);
  showExplanation({ title: $st('verify_clock_title'), content: text });
  return true;
};
