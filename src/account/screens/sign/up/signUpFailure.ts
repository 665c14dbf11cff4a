import { personDoubted, readFailure } from '@/account/errors/accountFailure';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { regionRefused, showServiceUnavailableSheet } from '@/account/regions/showServiceUnavailableSheet';
import type { Translate } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { SignUpLogParams } from './SignUpStatistics';

interface Telling {
  st: Translate;
  /** Tells beside the field why the address can't be used. */
  refuseAccount: (reason: string) => void;
  /** Tells on the form what is not about the address. */
  tell: (reason: string) => void;
  /** To sign-in, with the address that has an account already. */
  goToSignIn: () => void;
}

type Exception = 'email_restriction' | 'ip_restriction' | 'other';

const emailRefused = -3300;
export const accountExists = new Set([-2003, -24004]);
const personChecks = new Set([personDoubted, -19003]);

/** Tells why no account was opened, and gives the reports' name for it. */
export const tellSignUpFailure = (failure: unknown, telling: Telling): Exception => {
  const { st, refuseAccount, tell, goToSignIn } = telling;
  const { code } = readFailure(failure);
  if (code === emailRefused) {
    refuseAccount(parseErrorTips(st, failure));
    return 'email_restriction';
  }
  if (code === regionRefused) {
    showServiceUnavailableSheet();
    return 'ip_restriction';
  }
  if (accountExists.has(code))
    AlertOb({
      title: st('account_already_exist_title'),
      content: st('account_already_exists'),
      okText: st('transaction_export_goto_sign_in'),
    }).subscribe((isYes) => isYes && goToSignIn());
  else {
    if (personChecks.has(code)) SignUpLogParams.sign_up_quit.human_verify = '2';
    tell(parseErrorTips(st, failure));
  }
  return 'other';
};
