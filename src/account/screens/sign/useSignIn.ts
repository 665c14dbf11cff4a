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

/** After a wrong password, the session stays open and waits for another one. */
interface PendingPassword extends Pick<Attempt, 'staysSignedIn'> {
  account: string;
  sendPassword: (password: string) => void;
}

/**
 * Signs the user in and returns to the previous page. Runs one attempt at a time. Each starts a session with the account service,
 * unless the last session still waits for the right password (`pendingPassword`). For users who can't use their passkey,
 * `verifyAnotherWay` starts a new session with the password.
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
  const pendingPassword = useRef<PendingPassword>(undefined);

  /** Resets the form after the end of a session: after a success, an error or a cancellation. */
  const finish = () => {
    currentSession.current = undefined;
    pendingPassword.current = undefined;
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
    const { entry, password, staysSignedIn, withoutPasskey } = attempt;
    const { account } = entry;
    /** Starts again with the password and without passkeys, for users who can't use theirs now. */
    const verifyAnotherWay = () => {
      // Closes the pages of the session, and calls `finish`, so that the form is usable again if the password is missing.
      currentSession.current?.cancel();
      const nextPassword = password || readPassword();
      if (!nextPassword) return;
      setBusy(true);
      start({ ...attempt, password: nextPassword, withoutPasskey: true });
    };
    const passkeyOptions = withoutPasskey
      ? { enablePasskey: false }
      : {
          // `true` asks for a passkey instead of a password. With a password, `undefined` lets the server choose the further steps.
          enablePasskey: password ? undefined : true,
          passkeySupport,
          biometricKeyMd5: getKeysMd5(publicKey) || undefined,
        };
    currentSession.current = new SignInSession(
      withCodePage(
        {
          ...sessionDependencies(),
          ...passkeyOptions,
          // Called without an error for the first password, and with one if that was rejected or its request failed.
          requestPassword: (sendPassword, error) => {
            // The user wanted to sign in with a passkey, but the account has none.
            if (!password) {
              verifyAnotherWay();
              return;
            }
            if (error === undefined) {
              sendPassword(password);
              return;
            }
            // After a lost response, the service may already wait for a code. The next attempt then starts a new session.
            if (!isLostRequest(error)) pendingPassword.current = { account, staysSignedIn, sendPassword };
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
    currentSession.current.start(account, staysSignedIn);
  };

  useEffectOnce(() => () => currentSession.current?.cancel());

  return {
    isBusy,
    problem,
    canUsePasskey: passkeySupport,
    signIn: (attempt: Attempt) => {
      if (isBusy) return;
      setProblem(undefined);
      const pending = pendingPassword.current;
      // The waiting session was started with both values, so a change needs a new one.
      const isSameSession =
        pending?.account === attempt.entry.account && pending.staysSignedIn === attempt.staysSignedIn;
      if (pending && isSameSession && attempt.password) {
        pendingPassword.current = undefined;
        setBusy(true);
        pending.sendPassword(attempt.password);
        return;
      }
      // This calls `finish`, so `setBusy(true)` must come after it.
      currentSession.current?.cancel();
      setBusy(true);
      start(attempt);
    },
  };
};
