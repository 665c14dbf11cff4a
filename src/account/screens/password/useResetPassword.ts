/*
 * Drives a password reset through a `ResetPasswordSession`, whose callbacks open the page for the
 * new password and handle the end of the session. `reset` marks the hook as busy and calls
 * `start`, which creates the session and can call itself again when that session expires. The hook
 * stays busy during such a restart. Two refs carry the running session and the last chosen
 * password across attempts, without causing a render.
 */
import { StackActions } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { isLocked, readFailure, unknownAccount } from '@/account/errors/accountFailure';
import { parseChanceError as toErrorText } from '@/account/errors/parseChanceError';
import { type AccountEntry, codeDestinationOf } from '@/account/screens/sign/accountEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { AccountLockedSheet as showAccountLocked } from '@/account/screens/verify/AccountLockedSheet';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import { reportIfExpired } from '@/account/screens/verify/session/reportIfExpired';
import { ResetPasswordSession } from '@/account/verification/accountSessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { toast } from '@/component/toast/toast';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { askNewPassword, closeNewPassword, type NewPassword } from './newPasswordStep';

/** Resets the password of an account, then returns to the sign-in page. Runs one attempt at a time. */
export const useResetPassword = (params: SignParams, showAccountError: (reason: string) => void) => {
  const st = useStr();
  const dates = useDateFormatter();
  const [isBusy, setBusy] = useState(false);
  /** Errors that don't concern the account field. */
  const [problem, setProblem] = useState<string>();
  // A ref, because the cleanup below is created only once and still has to reach the latest
  // session.
  const currentSession = useRef<ResetPasswordSession>(undefined);
  /** Reused for the next attempt if this one fails. */
  const newPasswordRef = useRef<NewPassword>(undefined);

  // Ends an attempt after success, a final failure or a cancellation. A restart must not call it,
  // as the button would become usable while the new session runs.
  const finish = () => {
    closeNewPassword();
    setBusy(false);
  };

  const showFailure = (failure: unknown) => {
    if (isLocked(failure)) showAccountLocked(st, failure, VerifyCodeAction.forgetPassword, dates);
    else if (readFailure(failure).code === unknownAccount) showAccountError(toErrorText(st, failure));
    else setProblem(toErrorText(st, failure));
  };

  const start = (entry: AccountEntry, { isRestart = false } = {}) => {
    // Belongs to one session, so a restarted one begins with false. If the second session expires
    // before it asks for a password, `canRestart` is false and the failure is shown. If it expires
    // afterwards, a third session starts.
    let hasAskedPassword = false;
    const { account, accountKind, country } = entry;
    const session = new ResetPasswordSession(
      withCodePage(
        {
          ...sessionDependencies(),
          // Can run several times. Each call sets a new step object, by which an open page notices
          // that its last answer was rejected and accepts input again.
          requestPassword: (answer, rejection) => {
            hasAskedPassword = true;
            askNewPassword({
              account,
              rejection: rejection === undefined ? undefined : toErrorText(st, rejection),
              chosen: newPasswordRef.current,
              answer: (newPassword) => {
                // Kept before it is sent, so that the page can start with this input if the
                // password is rejected or the session expires.
                newPasswordRef.current = newPassword;
                answer(newPassword.password);
              },
              // Refers to the session that asked, even if `currentSession` already holds a newer
              // one.
              cancel: () => session.cancel(),
            });
          },
          onSuccess: () => {
            finish();
            toast(st('password_reset_done'), 4000);
            // The account fields come last, so they replace any that the page was opened with.
            const signIn = { ...params, account, accountCode: accountKind, countryInfo: country };
            navigationContainerRef.dispatch(StackActions.popTo('SignInV1', signIn));
          },
          onError: (failure) => {
            // An expired session is replaced by a new one. If that expires, too, it is only replaced if the user has got as far as
            // the new password. Otherwise, this could go on endlessly.
            const canRestart = !isRestart || hasAskedPassword;
            // `reportIfExpired` is only called if a restart is allowed. Otherwise an expiry is
            // shown like other failures.
            if (canRestart && reportIfExpired(failure)) {
              closeNewPassword();
              start(entry, { isRestart: true });
              return;
            }
            finish();
            showFailure(failure);
          },
          onCancel: finish,
        },
        { action: VerifyCodeAction.forgetPassword, ...codeDestinationOf(entry) },
      ),
    );
    // Stored before the start, so that leaving the page can cancel the session from its first
    // moment.
    currentSession.current = session;
    session.start(account);
  };
  const reset = (entry: AccountEntry) => {
    if (isBusy) return;
    setBusy(true);
    setProblem(undefined);
    start(entry);
  };

  useEffectOnce(() => () => currentSession.current?.cancel());
  return { isBusy, problem, reset };
};
