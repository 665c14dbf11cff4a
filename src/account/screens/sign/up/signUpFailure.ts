import { captchaFailed, readFailure } from '@/account/errors/accountFailure';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { regionRejected, showServiceUnavailableSheet } from '@/account/regions/showServiceUnavailableSheet';
import type { Translate } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { SignUpLogParams } from './SignUpStatistics';

interface ErrorContext {
  st: Translate;
  /** Shows the error next to the account field. */
  showErrorAtAccount: (reason: string) => void;
  /** Shows other errors in the form. */
  showOtherError: (reason: string) => void;
  /** Opens the sign-in form with the existing account. */
  goToSignIn: () => void;
}

type SignUpErrorName = 'email_restriction' | 'ip_restriction' | 'other';

const emailRejectedCode = -3300;
export const accountExistsCodes = new Set([-2003, -24004]);
const captchaErrorCodes = new Set([captchaFailed, -19003]);

/** Shows why a sign-up failed, and returns the error's name for analytics. */
export const showSignUpError = (failure: unknown, context: ErrorContext): SignUpErrorName => {
  const { st, showErrorAtAccount, showOtherError: showError, goToSignIn } = context;
  const { code } = readFailure(failure);
  if (code === emailRejectedCode) {
    showErrorAtAccount(parseErrorTips(st, failure));
    return 'email_restriction';
  }
  if (code === regionRejected) {
    showServiceUnavailableSheet();
    return 'ip_restriction';
  }
  if (accountExistsCodes.has(code))
    AlertOb({
      title: st('account_already_exist_title'),
      content: st('account_already_exists'),
      okText: st('transaction_export_goto_sign_in'),
    }).subscribe((isConfirmed) => isConfirmed && goToSignIn());
  else {
    // "2" stands for a failed captcha.
    if (captchaErrorCodes.has(code)) SignUpLogParams.sign_up_quit.human_verify = '2';
    showError(parseErrorTips(st, failure));
  }
  return 'other';
};
