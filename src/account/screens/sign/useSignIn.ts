import { useRef, useState } from 'react';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { usePasskeySupported } from '@/account/deviceKeys/usePasskeySupported';
import { usePublicKey } from '@/account/deviceKeys/usePublicKey';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { reportIfExpired } from '@/account/screens/verify/session/reportIfExpired';
import { SignInSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useEffectOnce } from '@/component/hooks/timing';
import { type AccountEntry, areaCodeOf, codeDestinationOf, isPhoneEntry } from './accountEntry';
import { finalizeSignIn } from './finalizeSignIn';
import { SignInSignUpItemType } from './initialEntry';
import { sessionDependencies } from './sessionDependencies';
import { showSignInError } from './signInFailure';
import { useSignInContext } from './useSignInContext';

interface Attempt {
  entry: AccountEntry;
  /** Empty to sign in with a passkey instead. */
  password: string;
  /** Stay signed in on this device. */
  staysSignedIn: boolean;
  /** The user can't use a passkey or biometrics now, so the server must ask for codes. */
  withoutPasskey?: boolean;
}

/** After a wrong password, the session of the attempt stays open and waits for another one. */
interface WaitingSession {
  attempt: Attempt;
  sendPassword: (password: string) => void;
}

/** Ways to sign in without a code that the server may use. */
const passkeyOptionsOf = (
  { password, withoutPasskey }: Attempt,
  passkeySupport: boolean,
  publicKey: string | undefined,
) => {
  if (withoutPasskey) return { enablePasskey: false };
  const deviceOptions = { passkeySupport, biometricKeyMd5: getKeysMd5(publicKey) || undefined };
  // After the password, the server chooses the next step itself.
  if (password) return deviceOptions;
  // The server asks for a passkey instead of the password.
  return { ...deviceOptions, enablePasskey: true };
};

/**
 * Signs the user in and returns to the previous page. `signIn` starts a session with the account service, which asks for the
 * password and further steps. There is one session at a time. After a wrong password, it stays open for the next call of `signIn`.
 */
export const useSignIn = (
  /** Shows the error next to its field, and returns whether it did. */
  showAtField: (code: number, text: string) => boolean,
  /** Returns the password in the form, or shows an error if it is empty. Called if the user doesn't use a passkey after all. */
  readPassword: () => string,
) => {
  const context = useSignInContext();
  const passkeySupport = usePasskeySupported();
  const [isBusy, setBusy] = useState(false);
  // Reads the key again whenever `isBusy` changes, as an attempt may have deleted an invalidated key.
  const publicKey = usePublicKey(true, isBusy);
  /** Errors that don't concern a field. */
  const [problem, setProblem] = useState<string>();
  const currentSession = useRef<SignInSession>(undefined);
  const waitingSession = useRef<WaitingSession>(undefined);

  /** Makes the form usable again. Also called if a session is cancelled. */
  const finish = () => {
    currentSession.current = undefined;
    waitingSession.current = undefined;
    setBusy(false);
  };
  const showFailure = (failure: unknown) =>
    showSignInError(failure, {
      ...context,
      showErrorOnForm: (code, text) => {
        if (!showAtField(code, text)) setProblem(text);
        // The form shows every error, so that no toast is needed.
        return true;
      },
    });
  const handleFailure = (failure: unknown) => {
    finish();
    showFailure(failure);
  };

  const handleSuccess = (entry: AccountEntry) => {
    finalizeSignIn(isPhoneEntry(entry) ? SignInSignUpItemType.phone : SignInSignUpItemType.email, context, {
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
    }).then(finish, handleFailure);
  };

  const startWithoutPasskey = (attempt: Attempt) => {
    // Closes the session's pages, as the user may still have to enter the password in the form.
    currentSession.current?.cancel();
    const password = attempt.password || readPassword();
    if (password) start({ ...attempt, password, withoutPasskey: true });
  };

  /** The session asks for the password again, as it was wrong or the request failed. */
  const handleRejectedPassword = (error: unknown, session: WaitingSession) => {
    // After a lost response, the service may already wait for a code. The next attempt then starts a new session.
    if (!isLostRequest(error)) waitingSession.current = session;
    setBusy(false);
    showFailure(error);
  };

  /** Starts a session, which replaces the current one. */
  const start = (attempt: Attempt, { isRestart = false } = {}) => {
    currentSession.current?.cancel();
    // Must follow the cancellation, which calls `finish`.
    setBusy(true);
    const { entry } = attempt;
    const handleError = (failure: unknown) => {
      // Starts an expired session again, but only once.
      if (!isRestart && reportIfExpired(failure)) start(attempt, { isRestart: true });
      else handleFailure(failure);
    };
    currentSession.current = new SignInSession(
      withCodePage(
        {
          ...sessionDependencies(),
          ...passkeyOptionsOf(attempt, passkeySupport, publicKey),
          requestPassword: (sendPassword, error) => {
            // The user wanted to sign in with a passkey, but the account has none.
            if (!attempt.password) startWithoutPasskey(attempt);
            else if (error === undefined) sendPassword(attempt.password);
            else handleRejectedPassword(error, { attempt, sendPassword });
          },
          onSuccess: () => handleSuccess(entry),
          onError: handleError,
          onCancel: finish,
        },
        {
          action: VerifyCodeAction.login,
          ...codeDestinationOf(entry),
          verifyAnotherWay: () => startWithoutPasskey(attempt),
        },
      ),
    );
    currentSession.current.start(entry.account, attempt.staysSignedIn);
  };

  /** Sends the new password to the waiting session. Returns false if the attempt needs a new session. */
  const continueSession = (attempt: Attempt): boolean => {
    const waiting = waitingSession.current;
    if (!waiting || !attempt.password) return false;
    // A session is for one account, and for one choice to stay signed in.
    if (waiting.attempt.entry.account !== attempt.entry.account) return false;
    if (waiting.attempt.staysSignedIn !== attempt.staysSignedIn) return false;
    waitingSession.current = undefined;
    // If the session expires, the next one starts with the same attempt, and must not send the rejected password.
    waiting.attempt.password = attempt.password;
    setBusy(true);
    waiting.sendPassword(attempt.password);
    return true;
  };

  useEffectOnce(() => () => currentSession.current?.cancel());

  return {
    isBusy,
    problem,
    canUsePasskey: passkeySupport,
    signIn: (attempt: Attempt) => {
      if (isBusy) return;
      setProblem(undefined);
      if (!continueSession(attempt)) start(attempt);
    },
  };
};
