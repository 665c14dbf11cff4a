import { AccountManager } from '../../manager/AccountManager';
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

/** Proves the current password, then has the user choose a new one. */
export const changePassword = ({ account, current, onChanged, onRefused, onCancel, ...step }: Change) => {
  const changing = AccountManager.shared.hmAccount.changePassword(({ require = [] }, done, fail) => {
    if (require.includes('verify_password')) done({ password: current });
    else
      askNewPassword({
        account,
        chosen: step.chosen,
        answer: (chosen) => {
          step.onChosen(chosen);
          done({ password: chosen.password });
        },
        cancel: () => fail(givenUp),
      });
  });
  changing.then(
    () => {
      closeNewPassword();
      onChanged();
    },
    (error: unknown) => {
      closeNewPassword();
      if (error === givenUp) onCancel();
      else onRefused(error);
    },
  );
};
