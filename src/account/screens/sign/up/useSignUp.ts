import { useRef, useState } from 'react';
import { isTimeOutError, readFailure } from '@/account/errors/accountFailure';
import { parseChanceError as toErrorText } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import {
  askNewPassword,
  closeNewPassword,
  type NewPassword,
} from '@/account/screens/password/newPasswordStep';
import { type AccountEntry, areaCodeOf, isPhoneEntry } from '@/account/screens/sign/accountEntry';
import { bindInviter } from '@/account/screens/sign/bindInviter';
import { finalizeSignIn } from '@/account/screens/sign/finalizeSignIn';
import { SignInSignUpItemType } from '@/account/screens/sign/initialEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { useSignInContext } from '@/account/screens/sign/useSignInContext';
import { reportIfExpired } from '@/account/screens/verify/session/reportIfExpired';
import { GotoSignPage } from '@/account/state/signNavigation';
import type { AccountSession } from '@/account/verification/AccountSession';
import { useEffectOnce } from '@/component/hooks/timing';
import { report } from '@/network/report/analytics';
import { createSignInSession } from './createSignInSession';
import { createSignUpSession } from './createSignUpSession';
import { accountExistsCodes, showSignUpError } from './signUpFailure';
import { type ReportedSignUp, reportFailedSignUp, reportNewAccount } from './signUpReports';
import { SignUpLogParams, SignUpStatistics } from './SignUpStatistics';

/** One attempt to sign up. */
interface Attempt extends ReportedSignUp {
  /** The running session: the sign-up, or the sign-in that follows a lost response. */
  session?: AccountSession;
}

/** After a request to create an account, these errors can mean that it exists, and only the response was lost. */
const mayHaveCreatedAccount = (failure: unknown) =>
  isTimeOutError(failure) || accountExistsCodes.has(readFailure(failure).code);

/**
 * Creates an account and signs the user in. Runs one attempt at a time:
 *
 * 1. The server sends a code to the email address or phone number, and the user enters it.
 * 2. The user chooses a password, and the server creates the account.
 * 3. If the response to that is lost, `signInInstead` finds out whether the account exists by signing in with the password.
 *
 * Each attempt ends with `handleSuccess`, `handleFailure`, or `finish` if the user cancels it.
 */
export const useSignUp = (params: SignParams, showErrorAtAccount: (reason: string) => void) => {
  const context = useSignInContext();
  const { navigation, st } = context;
  const [isBusy, setBusy] = useState(false);
  /** Errors that don't concern the account field. */
  const [problem, setProblem] = useState<string>();
  const currentAttempt = useRef<Attempt>(undefined);
  /** The last request to create an account. `account` is the email address or phone number. */
  const lastRequest = useRef<NewPassword & { account: string }>(undefined);
  /** The user has started a sign-up and not completed it. */
  const isIncomplete = useRef(false);

  useEffectOnce(() => {
    SignUpLogParams.sign_up_quit = {};
    SignUpStatistics.signUpPage();
    return () => {
      currentAttempt.current?.session?.cancel();
      if (isIncomplete.current) report('sign_up_quit', { ...SignUpLogParams.sign_up_quit });
    };
  });

  const finish = () => {
    currentAttempt.current = undefined;
    closeNewPassword();
    setBusy(false);
  };

  const handleSuccess = (attempt: Attempt) => {
    const { entry, referralCode } = attempt;
    isIncomplete.current = false;
    SignUpStatistics.signUpSuccess();
    finalizeSignIn(isPhoneEntry(entry) ? SignInSignUpItemType.phone : SignInSignUpItemType.email, context, {
      isSignUp: true,
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
      onSuccess: (account) => {
        reportNewAccount(account, attempt);
        if (referralCode) bindInviter(referralCode, st);
      },
    }).then(finish, (error: unknown) => {
      finish();
      setProblem(parseErrorTips(st, error));
    });
  };

  const handleFailure = (failure: unknown, attempt: Attempt) => {
    finish();
    const { account, accountKind, country: countryInfo } = attempt.entry;
    const errorName = showSignUpError(failure, {
      ...context,
      showErrorAtAccount,
      showOtherError: setProblem,
      goToSignIn: () => {
        const signIn = { ...params, account, accountCode: accountKind, countryInfo };
        GotoSignPage({ navigation, isDirect: true, action: 'replace', params: signIn });
      },
    });
    reportFailedSignUp(failure, errorName, attempt);
  };

  /** Signs in to the account that the server may have created before its response was lost. */
  const signInInstead = (
    signUpFailure: unknown,
    attempt: Attempt,
    { password, referralCode }: NewPassword,
  ) => {
    // If an earlier attempt has created the account, this one failed before the user could enter a referral code again.
    attempt.referralCode = referralCode;
    const session = createSignInSession(attempt.entry, password, {
      onSuccess: () => handleSuccess(attempt),
      onNoAccount: () => handleFailure(signUpFailure, attempt),
      onError: (signInFailure) => handleFailure(signInFailure, attempt),
      onCancel: finish,
    });
    attempt.session = session;
    // `true` keeps the user signed in, as after any sign-up.
    session.start(attempt.entry.account, true);
  };

  const handleError = (failure: unknown, attempt: Attempt, isRestart: boolean) => {
    const { entry } = attempt;
    const { current: request } = lastRequest;
    if (request?.account === entry.account && mayHaveCreatedAccount(failure)) {
      signInInstead(failure, attempt, request);
      return;
    }
    // An expired session is replaced, but only once.
    if (!isRestart && reportIfExpired(failure)) {
      start(entry, { isRestart: true });
      return;
    }
    handleFailure(failure, attempt);
  };

  const requestPassword = (
    attempt: Attempt,
    submitPassword: (password: string) => void,
    rejection: unknown,
  ) => {
    const { account } = attempt.entry;
    attempt.hasLeftForm = true;
    SignUpStatistics.setPassword();
    askNewPassword({
      account,
      isSignUp: true,
      // Prefills the page with the input of a failed attempt.
      chosen: lastRequest.current,
      rejection: rejection === undefined ? undefined : toErrorText(st, rejection),
      answer: (newPassword) => {
        lastRequest.current = { ...newPassword, account };
        attempt.referralCode = newPassword.referralCode;
        SignUpStatistics.passwordConfirm();
        submitPassword(newPassword.password);
      },
      cancel: () => attempt.session?.cancel(),
    });
  };

  /** Starts an attempt. `isRestart`: it replaces one whose session has expired. */
  const start = (entry: AccountEntry, { isRestart = false } = {}) => {
    const attempt: Attempt = { entry, referralCode: '', hasLeftForm: false };
    const session = createSignUpSession(attempt, {
      requestPassword: (submitPassword, rejection) => requestPassword(attempt, submitPassword, rejection),
      onSuccess: () => handleSuccess(attempt),
      onError: (failure) => handleError(failure, attempt, isRestart),
      onCancel: finish,
    });
    attempt.session = session;
    currentAttempt.current = attempt;
    session.start({ account: entry.account, account_type: entry.accountType });
  };

  const signUp = (entry: AccountEntry) => {
    if (isBusy) return;
    setBusy(true);
    setProblem(undefined);
    isIncomplete.current = true;
    SignUpStatistics.signUpConfirm();
    start(entry);
  };

  return { isBusy, problem, signUp };
};
