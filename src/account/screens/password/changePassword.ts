import { catchError, defer, take } from 'rxjs';
import { readFailure, wrongPassword } from '@/account/errors/accountFailure';
import { resolveLostResponse } from '@/account/errors/lostResponse';
import type { SessionHandler } from '@/account/protocol/SessionStep';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { userChange$ } from '@/network/user/userChange';
import { askNewPassword, closeNewPassword, type NewPassword } from './newPasswordStep';

const cancellation = new Error('The user keeps the password');

interface PasswordChange {
  /** Shown to the user, and used by password managers. */
  account: string;
  current: string;
  /** New password of the last attempt, if that failed. The page for the new password starts with it. */
  chosen?: NewPassword;
  /** Called before the new password is sent. */
  onChosen: (chosen: NewPassword) => void;
  onChanged: () => void;
  /** Called if either password is rejected, after other errors, and with `outcomeUnknown` if the password may have changed. */
  onRejected: (error: unknown) => void;
  /** Called if the user leaves the page for the new password, or signs out. */
  onCancel: () => void;
}

/** Sends the current password, then calls `next` when the service asks for the new one. */
const startSession = (current: string, next: SessionHandler) =>
  AccountManager.shared.hmAccount.changePassword((step, submitAnswer, fail) => {
    if (step.require?.includes('verify_password')) submitAnswer({ password: current });
    else next(step, submitAnswer, fail);
  });

/** Checks whether the old password is now rejected, which shows that it was replaced. */
const isReplaced = async (password: string) => {
  try {
    // The service only asks for the new password if it accepts the current one.
    await startSession(password, (_step, _submitAnswer, fail) => fail(cancellation));
  } catch (error) {
    if (readFailure(error).code === wrongPassword) return true;
    if (error !== cancellation) throw error;
  }
  return false;
};

/** Checks the current password, then opens the page to set a new one. */
export const changePassword = ({
  account,
  current,
  chosen: lastChosen,
  onChosen,
  onChanged,
  onRejected,
  onCancel,
}: PasswordChange) => {
  let isNewPasswordSent = false;
  const passwordChange = defer(() =>
    startSession(current, (_step, submitAnswer, fail) => {
      // Ends the session when the user signs out.
      userChange$.pipe(take(1)).subscribe(() => fail(cancellation));
      askNewPassword({
        account,
        current,
        chosen: lastChosen,
        answer: (chosen) => {
          onChosen(chosen);
          isNewPasswordSent = true;
          submitAnswer({ password: chosen.password });
        },
        cancel: () => fail(cancellation),
      });
    }),
  );
  const result = passwordChange.pipe(
    catchError((error: unknown) => {
      if (!isNewPasswordSent) throw error;
      // Succeeds if only the response was lost. Throws other errors again.
      return resolveLostResponse(error, () => isReplaced(current));
    }),
  );
  result.subscribe({
    next: () => {
      closeNewPassword();
      onChanged();
    },
    error: (error: unknown) => {
      closeNewPassword();
      if (error === cancellation) onCancel();
      else onRejected(error);
    },
  });
};
