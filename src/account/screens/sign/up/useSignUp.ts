import { useRef, useState } from 'react';
import { isTimeOutError, readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { AccountCode } from '@/account/errors/inputChecks';
import { parseChanceError } from '@/account/errors/parseChanceError';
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
import { DataReportTool } from '@/base/report/DataReportTool';
import { useEffectOnce } from '@/component/hooks/timing';
import { report } from '@/network/report/analytics';
import {
  type PhoneCodeMethod,
  phoneCodeMethodOf,
  rejectedCodeMethod,
  reportPhoneCode,
} from './phoneCodeReports';
import { accountExistsCodes, showSignUpError } from './signUpFailure';
import { SignUpLogParams, SignUpStatistics } from './SignUpStatistics';

/** Data of one attempt, for its end and for analytics. */
interface Attempt {
  session: AccountSession;
  entry: AccountEntry;
  referralCode: string;
  /** The address was accepted, and the user is entering a code or password. */
  hasLeftForm: boolean;
  /** How the last entered phone code was sent. Undefined for email addresses. */
  phoneCodeMethod?: PhoneCodeMethod;
}

const isPhone = ({ accountCode }: AccountEntry) => accountCode === AccountCode.PHONE_NUMBER;

/** After a lost response, these errors can mean that the account was created. */
const mayHaveCreatedAccount = (failure: unknown) =>
  isTimeOutError(failure) || accountExistsCodes.has(readFailure(failure).code);

/**
 * Creates an account and signs the user in. Runs one attempt at a time:
 *
 * 1. The server sends a code to the email address or phone number, and the user enters it.
 * 2. The user chooses a password, and the server creates the account.
 * 3. If the response to that is lost, `signInOrFail` finds out whether the account exists by signing in with the password.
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
  /** Reused for the next attempt if this one fails. */
  const newPasswordRef = useRef<NewPassword>(undefined);
  /** Email address or phone number of the last request to create an account. If its response was lost, the account may exist. */
  const lastSentAccount = useRef('');
  const hasSentPassword = ({ account }: AccountEntry) => lastSentAccount.current === account;
  /** The user has started a sign-up and not completed it. */
  const isIncomplete = useRef(false);

  useEffectOnce(() => {
    SignUpLogParams.sign_up_quit = {};
    SignUpStatistics.signUpPage();
    return () => {
      currentAttempt.current?.session.cancel();
      if (isIncomplete.current) report('sign_up_quit', { ...SignUpLogParams.sign_up_quit });
    };
  });

  const finish = () => {
    currentAttempt.current = undefined;
    closeNewPassword();
    setBusy(false);
  };

  const handleSuccess = ({ entry, referralCode, phoneCodeMethod }: Attempt) => {
    isIncomplete.current = false;
    SignUpStatistics.signUpSuccess();
    const method = isPhone(entry) ? SignInSignUpItemType.phone : SignInSignUpItemType.email;
    finalizeSignIn(method, context, {
      isSignUp: true,
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
      onSuccess: (account) => {
        DataReportTool.reportUserSignUp(account, referralCode);
        if (phoneCodeMethod) reportPhoneCode(entry, phoneCodeMethod, { isAccepted: true });
        report('user_signup', {
          accountType: account.accounts?.[0]?.account_type ?? '',
          sign_up_device: 'app',
          sign_at_referral_code: referralCode,
        });
        if (referralCode) bindInviter(referralCode, st);
      },
    }).then(finish, (error: unknown) => {
      finish();
      setProblem(parseErrorTips(st, error));
    });
  };

  const handleFailure = (failure: unknown, { entry, hasLeftForm }: Attempt) => {
    finish();
    const { account, accountCode, country: countryInfo } = entry;
    // `exception`: name of the error for analytics.
    const exception = showSignUpError(failure, {
      ...context,
      showErrorAtAccount,
      showOtherError: setProblem,
      goToSignIn: () => {
        const signIn = { ...params, account, accountCode, countryInfo };
        GotoSignPage({ navigation, isDirect: true, action: 'replace', params: signIn });
      },
    });
    const { code, message } = readFailure(failure);
    const method = rejectedCodeMethod(message);
    if (isPhone(entry) && method) reportPhoneCode(entry, method, { isAccepted: false });
    SignUpStatistics.signUpFailed(`${code}${message}`);
    if (!hasLeftForm)
      report('sign_up_next_step_click2', {
        value: isPhone(entry) ? 'phone' : 'email',
        click_result: 'reject',
        exception,
      });
  };

  /** After a lost response, tries to sign in to the possibly created account with the new password. */
  const signInOrFail = (failure: unknown, attempt: Attempt) => {
    const { entry } = attempt;
    const { password, referralCode = '' } = newPasswordRef.current ?? {};
    if (!password || !hasSentPassword(entry) || !mayHaveCreatedAccount(failure)) {
      handleFailure(failure, attempt);
      return;
    }
    // The user enters the referral code together with the password. If an earlier attempt has created the account, this one has
    // failed before that step, so it has no code of its own.
    attempt.referralCode = referralCode;
    const session = new SignInSession(
      withCodePage(
        {
          ...sessionDependencies(),
          requestPassword: (answer, rejection) => {
            if (rejection === undefined) return answer(password);
            // The account has another password, so it wasn't created by this attempt.
            session.cancel();
            return handleFailure(failure, attempt);
          },
          onSuccess: () => handleSuccess(attempt),
          onError: (signInFailure) => {
            const isAccountMissing = readFailure(signInFailure).code === unknownAccount;
            handleFailure(isAccountMissing ? failure : signInFailure, attempt);
          },
          onCancel: finish,
        },
        { action: VerifyCodeAction.login, ...codeDestinationOf(entry) },
      ),
    );
    attempt.session = session;
    // `true` keeps the user signed in, as after any sign-up.
    session.start(entry.account, true);
  };

  /** Starts an attempt. `isRestart`: it replaces one whose session has expired. */
  const start = (entry: AccountEntry, { isRestart = false } = {}) => {
    const { account, accountType } = entry;
    // These functions use `attempt`, which is created below, before the session starts.
    const dependencies = withCodePage(
      {
        ...sessionDependencies(),
        requestPassword: (answer, rejection) => {
          attempt.hasLeftForm = true;
          SignUpStatistics.setPassword();
          askNewPassword({
            account,
            isSignUp: true,
            chosen: newPasswordRef.current,
            rejection: rejection === undefined ? undefined : parseChanceError(st, rejection),
            answer: (newPassword) => {
              newPasswordRef.current = newPassword;
              lastSentAccount.current = account;
              attempt.referralCode = newPassword.referralCode;
              SignUpStatistics.passwordConfirm();
              answer(newPassword.password);
            },
            cancel: () => attempt.session.cancel(),
          });
        },
        onSuccess: () => handleSuccess(attempt),
        onError: (failure) => {
          // An expired session is replaced once. After a password was sent, the account may exist already.
          if (!isRestart && !hasSentPassword(entry) && reportIfExpired(failure))
            start(entry, { isRestart: true });
          else signInOrFail(failure, attempt);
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
    const attempt: Attempt = { session, entry, referralCode: '', hasLeftForm: false };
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
