import { catchError, defer, take } from 'rxjs';
import { readFailure, wrongPassword } from '@/account/errors/accountFailure';
import { resolveLostResponse } from '@/account/errors/lostAnswer';
import type { SessionHandler } from '@/account/protocol/SessionStep';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { userChange$ } from '@/network/user/userChange';
import { askNewPassword, closeNewPassword, type NewPassword } from './newPasswordStep';

const cancelled = new Error('The user keeps the password');

interface Change {
  /** The account to which the password belongs. */
  account: string;
  current: string;
  /** The new password of a failed attempt. */
  chosen?: NewPassword;
  onChosen: (chosen: NewPassword) => void;
  onChanged: () => void;
  onRefused: (error: unknown) => void;
  onCancel: () => void;
}

/** Sends the current password, then calls `next` when the service asks for the new one. */
const startSession = (current: string, next: SessionHandler) =>
  AccountManager.shared.hmAccount.changePassword((step, done, fail) => {
    if (step.require?.includes('verify_password')) done({ password: current });
    else next(step, done, fail);
  });

/** Checks whether the old password is now rejected, which shows that it was replaced. */
const isReplaced = async (password: string) => {
  try {
    await startSession(password, (_step, _done, fail) => fail(cancelled));
  } catch (error) {
    if (readFailure(error).code === wrongPassword) return true;
    if (error !== cancelled) throw error;
  }
  return false;
};

/** Checks the current password, then opens the page to set a new one. */
export const changePassword = ({ account, current, onChanged, onRefused, onCancel, ...step }: Change) => {
  let isSent = false;
  const passwordChange = defer(() =>
    startSession(current, (_step, done, fail) => {
      userChange$.pipe(take(1)).subscribe(() => fail(cancelled));
      askNewPassword({
        account,
        current,
        chosen: step.chosen,
        answer: (chosen) => {
          step.onChosen(chosen);
          isSent = true;
          done({ password: chosen.password });
        },
        cancel: () => fail(cancelled),
      });
    }),
  );
  const result = passwordChange.pipe(
    catchError((error: unknown) => {
      if (!isSent) throw error;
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
      if (error === cancelled) onCancel();
      else onRefused(error);
    },
  });
};
