import { catchError, defer, take } from 'rxjs';
import { readFailure, wrongPassword } from '@/account/errors/accountFailure';
import { settleLost } from '@/account/errors/lostAnswer';
import type { SessionHandler } from '@/account/protocol/SessionStep';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { userChange$ } from '@/network/user/userChange';
import { askNewPassword, closeNewPassword, type NewPassword } from './newPasswordStep';

const givenUp = new Error('The user keeps the password');

interface Change {
  /** By which the user signs in. */
  account: string;
  current: string;
  /** The new password of an attempt that has failed since. */
  chosen?: NewPassword;
  onChosen: (chosen: NewPassword) => void;
  onChanged: () => void;
  onRefused: (error: unknown) => void;
  onCancel: () => void;
}

/** Proves the current password, and does `next` where the new one is asked for. */
const begin = (current: string, next: SessionHandler) =>
  AccountManager.shared.hmAccount.changePassword((step, done, fail) => {
    if (step.require?.includes('verify_password')) done({ password: current });
    else next(step, done, fail);
  });

/** A password that was right a moment ago is refused once another one has taken its place. */
const isReplaced = async (password: string) => {
  try {
    await begin(password, (_step, _done, fail) => fail(givenUp));
  } catch (error) {
    if (readFailure(error).code === wrongPassword) return true;
    if (error !== givenUp) throw error;
  }
  return false;
};

/** Proves the current password, then has the user choose a new one. */
export const changePassword = ({ account, current, onChanged, onRefused, onCancel, ...step }: Change) => {
  let isSent = false;
  const changing = defer(() =>
    begin(current, (_step, done, fail) => {
      userChange$.pipe(take(1)).subscribe(() => fail(givenUp));
      askNewPassword({
        account,
        current,
        chosen: step.chosen,
        answer: (chosen) => {
          step.onChosen(chosen);
          isSent = true;
          done({ password: chosen.password });
        },
        cancel: () => fail(givenUp),
      });
    }),
  );
  const settled = changing.pipe(
    catchError((error: unknown) => {
      if (!isSent) throw error;
      return settleLost(error, () => isReplaced(current));
    }),
  );
  settled.subscribe({
    next: () => {
      closeNewPassword();
      onChanged();
    },
    error: (error: unknown) => {
      closeNewPassword();
      if (error === givenUp) onCancel();
      else onRefused(error);
    },
  });
};
