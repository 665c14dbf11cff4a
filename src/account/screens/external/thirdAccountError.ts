import { readFailure } from '@/account/errors/accountFailure';
import { showSignInError } from '@/account/screens/sign/signInFailure';
import type { SignInContext } from '@/account/screens/sign/useSignInContext';
import { toast } from '@/component/toast/toast';

/** Errors that only external accounts cause. */
const errorTextIds = {
  [-101316]: 'third_email_unbind_close_toast',
  [-101319]: 'third_sign_apple_only_phone_toast',
  [-101321]: 'bind.line.fail.by.email.invalid',
} as const;
const accountExistsCode = -101304;

const isKnownCode = (code: number): code is keyof typeof errorTextIds => Object.hasOwn(errorTextIds, code);

interface ErrorContext extends SignInContext {
  /** Describes an account that exists already as a problem of signing up, not of signing in. */
  isSignUp: boolean;
  /** Shows the error next to its field, and returns whether it did. */
  showErrorOnForm?: (code: number, text: string) => boolean;
}

/** Shows why signing in or up with an external account failed. */
export const showThirdAccountError = (failure: unknown, context: ErrorContext) => {
  const { st, isSignUp, showErrorOnForm = () => false } = context;
  const { code } = readFailure(failure);
  // Despite their ids, these texts apply to all kinds of external accounts.
  if (code === accountExistsCode)
    toast(st(isSignUp ? 'sign_up_google_already_existed' : 'sign_with_google_already_existed'), 4000);
  else if (isKnownCode(code)) toast(st(errorTextIds[code]), 4000);
  else showSignInError(failure, { ...context, showErrorOnForm });
};
