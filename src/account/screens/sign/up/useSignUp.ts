import { useRef, useState } from 'react';
import { isTimeOutError, readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { AccountCode } from '@/account/errors/inputChecks';
import { parseChanceError as toErrorText } from '@/account/errors/parseChanceError';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import {
  askNewPassword,
  closeNewPassword,
  type NewPassword,
} from '@/account/screens/password/newPasswordStep';
import { type AccountEntry, areaCodeOf, codeDestinationOf } from '@/account/screens/sign/accountEntry';
import { bindInviter } from '@/account/screens/sign/bindInviter';
import { finalizeSignIn } from '@/account/screens/sign/finalizeSignIn';
import { SignInSignUpItemType } from '@/account/screens/sign/initialEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { useSignInContext } from '@/account/screens/sign/useSignInContext';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { reportIfExpired } from '@/account/screens/verify/session/reportIfExpired';
import { VerifyPageFrom } from '@/account/screens/verify/VerifyPageFrom';
import { GotoSignPage } from '@/account/state/signNavigation';
import type { AccountSession } from '@/account/verification/AccountSession';
import { SignInSession, SignUpSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useEffectOnce } from '@/component/hooks/timing';
import { report } from '@/network/report/analytics';
import { accountExistsCodes, showSignUpError } from './signUpFailure';
import {
  phoneCodeMethodOf,
  type ReportedSignUp,
  reportFailedSignUp,
  reportNewAccount,
} from './signUpReports';
import { SignUpLogParams, SignUpStatistics } from './SignUpStatistics';

/** One attempt to sign up. */
interface Attempt extends ReportedSignUp {
  /** The running session: the sign-up, or the sign-in that follows a lost response. */
  session?: AccountSession;
}

/** After a lost response, these errors can mean that the account was created. */
const mayHaveCreatedAccount = (failure: unknown) =>
  isTimeOutError(failure) || accountExistsCodes.has(readFailure(failure).code);

interface SignInOutcome {
  onSuccess: () => void;
  /** There is no account with this password, so the sign-up hasn't created one. */
  onNoAccount: () => void;
  onError: (failure: unknown) => void;
  onCancel: () => void;
}

/** Signs in with the password of a sign-up. The caller starts the session. */
const createSignIn = (entry: AccountEntry, password: string, outcome: SignInOutcome) => {
  const { onSuccess, onNoAccount, onError, onCancel } = outcome;
  const session = new SignInSession(
    withCodePage(
      {
        ...sessionDependencies(),
        requestPassword: (answer, rejection) => {
          if (rejection === undefined) return answer(password);
          session.cancel();
          return onNoAccount();
        },
        onSuccess,
        onError: (failure) =>
          readFailure(failure).code === unknownAccount ? onNoAccount() : onError(failure),
        onCancel,
      },
      { action: VerifyCodeAction.login, ...codeDestinationOf(entry) },
    ),
  );
  return session;
};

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
  /**
   * The last request to create an account, which also prefills the next attempt. If its response was lost, the account may exist.
   * `account` is the email address or phone number.
   */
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
    const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
    finalizeSignIn(isPhone ? SignInSignUpItemType.phone : SignInSignUpItemType.email, context, {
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
    const { account, accountCode, country: countryInfo } = attempt.entry;
    const errorName = showSignUpError(failure, {
      ...context,
      showErrorAtAccount,
      showOtherError: setProblem,
      goToSignIn: () => {
        const signIn = { ...params, account, accountCode, countryInfo };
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
    // An earlier attempt may have created the account. The user has then entered the referral code there, and not in this attempt.
    attempt.referralCode = referralCode;
    const session = createSignIn(attempt.entry, password, {
      onSuccess: () => handleSuccess(attempt),
      onNoAccount: () => handleFailure(signUpFailure, attempt),
      onError: (signInFailure) => handleFailure(signInFailure, attempt),
      onCancel: finish,
    });
    attempt.session = session;
    // `true` keeps the user signed in, as after any sign-up.
    session.start(attempt.entry.account, true);
  };

  /** Starts an attempt. `isRestart`: it replaces one whose session has expired. */
  const start = (entry: AccountEntry, { isRestart = false } = {}) => {
    const { account, accountType } = entry;
    const attempt: Attempt = { entry, referralCode: '', hasLeftForm: false };
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        requestPassword: (answer, rejection) => {
          attempt.hasLeftForm = true;
          SignUpStatistics.setPassword();
          askNewPassword({
            account,
            isSignUp: true,
            chosen: lastRequest.current,
            rejection: rejection === undefined ? undefined : toErrorText(st, rejection),
            answer: (newPassword) => {
              lastRequest.current = { ...newPassword, account };
              attempt.referralCode = newPassword.referralCode;
              SignUpStatistics.passwordConfirm();
              answer(newPassword.password);
            },
            cancel: () => attempt.session?.cancel(),
          });
        },
        onSuccess: () => handleSuccess(attempt),
        onError: (failure) => {
          const { current: last } = lastRequest;
          // The account may have been created, and only the response was lost.
          if (last?.account === account && mayHaveCreatedAccount(failure))
            signInInstead(failure, attempt, last);
          // An expired session is replaced, but only once.
          else if (!isRestart && reportIfExpired(failure)) start(entry, { isRestart: true });
          else handleFailure(failure, attempt);
        },
        onCancel: finish,
      },
      {
        action: VerifyCodeAction.register,
        pageFrom: VerifyPageFrom.signUp,
        ...codeDestinationOf(entry),
      },
    );
    const session = new SignUpSession({
      ...dependencies,
      // Opens the code page, and records data for analytics.
      requestVerifyData: (request) => {
        attempt.hasLeftForm = true;
        // Not again after a wrong code.
        if (!request.verify_failed) SignUpStatistics.verifyPage();
        dependencies.requestVerifyData?.({
          ...request,
          verify: (answer) => {
            attempt.phoneCodeMethod = phoneCodeMethodOf(answer) ?? attempt.phoneCodeMethod;
            request.verify(answer);
          },
        });
      },
    });
    attempt.session = session;
    currentAttempt.current = attempt;
    session.start({ account, account_type: accountType });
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
