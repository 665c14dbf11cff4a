import { topRouteName } from '@/account/state/signPages';
import { goBack, navigate } from '@/base/route/navigation';
import { createLiveValue } from '@/base/store/liveValue';

export interface NewPassword {
  password: string;
  /** Of whoever has invited the user; empty for nobody. */
  referralCode: string;
}

/** A session that waits for the user to choose a password. */
export interface NewPasswordStep {
  /** Whose password it is, for password managers. */
  account: string;
  /** A new user can name who has invited them. */
  isSignUp?: boolean;
  /** The password that is to be replaced, where it is known. */
  current?: string;
  /** What the user has chosen in an attempt that has failed since. */
  chosen?: NewPassword;
  /** Why the password before was not taken. */
  refusal?: string;
  answer: (chosen: NewPassword) => void;
  /** The user gives up: ends the session. */
  cancel: () => void;
}

const pageName = 'SetPasswordPage';
const current = createLiveValue<NewPasswordStep | undefined>(undefined);

export const useNewPasswordStep = current.use;

/** Opens the page on which a password is chosen. A refused one is told on the page that is open still. */
export const askNewPassword = (step: NewPasswordStep) => {
  current.set(step);
  if (topRouteName() !== pageName) navigate(pageName);
};

/** After the session's end. */
export const closeNewPassword = () => {
  current.set(undefined);
  if (topRouteName() === pageName) goBack();
};
