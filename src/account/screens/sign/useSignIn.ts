import { useRef, useState } from 'react';
import { getKeysMd5 } from '@/account/deviceKeys/getKeysMd5';
import { usePasskeySupported } from '@/account/deviceKeys/usePasskeySupported';
import { usePublicKey } from '@/account/deviceKeys/usePublicKey';
import { AccountCode } from '@/account/errors/inputChecks';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { reportIfExpired } from '@/account/screens/verify/session/reportIfExpired';
import { SignInSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useEffectOnce } from '@/component/hooks/timing';
import { type AccountEntry, areaCodeOf, codeDestinationOf } from './accountEntry';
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
  /** The server must ask for codes, as the user has left a passkey or biometric step. */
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
  return {
    // `true` asks for a passkey instead of a password. With a password, `undefined` lets the server choose the further steps.
    enablePasskey: password ? undefined : true,
    passkeySupport,
    biometricKeyMd5: getKeysMd5(publicKey) || undefined,
  };
};

/**
 * Signs the user in and returns to the previous page. `signIn` starts a session with the account service, which asks for the
 * password and further steps. There is one session at a time:
 *
 * - After a wrong password, it waits for the next call of `signIn` (`waitingSession`).
 * - If the user can't use their passkey, `verifyAnotherWay` cancels it, and starts one with the password.
 * - If it expires, a new one replaces it, but only once.
 * - Otherwise, it ends, and `finish` makes the form usable again. Each cancellation does so, too.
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
    const isPhone = entry.accountCode === AccountCode.PHONE_NUMBER;
    finalizeSignIn(isPhone ? SignInSignUpItemType.phone : SignInSignUpItemType.email, context, {
      phoneAreaCode: areaCodeOf(entry),
      countryInfo: entry.country,
    }).then(finish, handleFailure);
  };

  const start = (attempt: Attempt, { isRestart = false } = {}) => {
    const { entry } = attempt;
    /** Starts again with the password and without passkeys, for users who can't use theirs now. */
    const verifyAnotherWay = () => {
      // Closes the session's pages, and makes the form usable, in case the user still has to enter the password.
      currentSession.current?.cancel();
      const password = attempt.password || readPassword();
      if (!password) return;
      setBusy(true);
      start({ ...attempt, password, withoutPasskey: true });
    };
    currentSession.current = new SignInSession(
      withCodePage(
        {
          ...sessionDependencies(),
          ...passkeyOptionsOf(attempt, passkeySupport, publicKey),
          // Called without an error for the first password, and with one if that was rejected or its request failed.
          requestPassword: (sendPassword, error) => {
            // The user wanted to sign in with a passkey, but the account has none.
            if (!attempt.password) {
              verifyAnotherWay();
              return;
            }
            if (error === undefined) {
              sendPassword(attempt.password);
              return;
            }
            // After a lost response, the service may already wait for a code. The next attempt then starts a new session.
            if (!isLostRequest(error)) waitingSession.current = { attempt, sendPassword };
            setBusy(false);
            showFailure(error);
          },
          onSuccess: () => handleSuccess(entry),
          onError: (failure) => {
            // An expired session is reported and started again, but only once.
            if (!isRestart && reportIfExpired(failure)) start(attempt, { isRestart: true });
            else handleFailure(failure);
          },
          onCancel: finish,
        },
        { action: VerifyCodeAction.login, ...codeDestinationOf(entry), verifyAnotherWay },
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
      if (continueSession(attempt)) return;
      currentSession.current?.cancel();
      // Must follow the cancellation, which makes the form usable.
      setBusy(true);
      start(attempt);
    },
  };
};
