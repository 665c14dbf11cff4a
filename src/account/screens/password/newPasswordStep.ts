import { currentRouteName } from '@/account/state/signPages';
import { goBack, navigate } from '@/base/route/navigation';
import { createLiveValue } from '@/base/store/liveValue';

export interface NewPassword {
  password: string;
  /** Referral code of the inviter. Empty if there is none. */
  referralCode: string;
}

/** The step of a sign-up, password change or reset in which the user sets a password. */
export interface NewPasswordStep {
  /** Shown to the user, and used by password managers. */
  account: string;
  /** New users can enter a referral code. */
  isSignUp?: boolean;
  /** The password to replace. Undefined during a sign-up or reset. */
  current?: string;
  /** Input of a failed attempt. */
  chosen?: NewPassword;
  /** Why the last password was rejected. */
  rejection?: string;
  answer: (chosen: NewPassword) => void;
  /** Cancels the sign-up, change or reset. */
  cancel: () => void;
}

const pageName = 'SetPasswordPage';
/** The step that waits for a password. */
const waitingStep = createLiveValue<NewPasswordStep | undefined>(undefined);

export const useNewPasswordStep = waitingStep.use;

/** Opens the page to set a password. If it is already open, it shows why the last password was rejected. */
export const askNewPassword = (step: NewPasswordStep) => {
  waitingStep.set(step);
  if (currentRouteName() !== pageName) navigate(pageName);
};

/** Closes the page. Call this when the sign-up, change or reset has ended, with or without success. */
export const closeNewPassword = () => {
  waitingStep.set(undefined);
  if (currentRouteName() === pageName) goBack();
};
