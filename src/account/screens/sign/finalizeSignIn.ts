import { lastValueFrom } from 'rxjs';
import { showKYCLevelPage } from '@/account/screens/guides/openFirstKycStep';
import { resetKYCLevelGuide, showKYCLevelGuide } from '@/account/screens/guides/showKYCLevelGuide';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, type AccountInfo, type SignInDefaults } from '@/account/state/accountInfo';
import { leaveSignPages } from '@/account/state/signPages';
import { dispatch } from '@/base/store/store';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { StorageUtils } from '@/network/store/StorageUtils';
import type { SignInSignUpItemType } from './initialEntry';
import type { SignInContext } from './useSignInContext';

interface Options extends Pick<SignInDefaults, 'phoneAreaCode' | 'countryInfo'> {
  isSignUp?: boolean;
  /** Called when the account is loaded, before the app leaves the sign-in pages. */
  onSuccess?: (account: AccountInfo) => void;
}

/** Milliseconds before a message explains the delay. */
const messageDelay = 5000;

/** Resolves to undefined if the sign-in ended before the account was loaded. */
const loadAccount = (waitingText: string) => {
  // Doesn't block the app, and stays until the account is loaded.
  const showMessage = () => ProgressHud.showWithStatus(waitingText, ProgressHUDMaskType.None);
  const messageTimer = setTimeout(showMessage, messageDelay);
  return lastValueFrom(AccountManager.shared.requestAccountInfo(), { defaultValue: undefined }).finally(
    () => {
      clearTimeout(messageTimer);
      ProgressHud.dismiss();
    },
  );
};

/**
 * The stored tokens would otherwise sign the user in at the next start. `true` signs out on the server too, which developer
 * builds otherwise don't.
 */
const discardSignIn = () => {
  AccountManager.shared.signOut(true).subscribe();
};

/** Loads the account after a successful sign-in, and returns to the page from which the user signed in. */
export const finalizeSignIn = async (
  signInMethod: SignInSignUpItemType,
  context: SignInContext,
  { isSignUp = false, onSuccess, phoneAreaCode = '', countryInfo }: Options = {},
) => {
  const { navigation, st: str, locale, signSuccessCallback } = context;
  const account = await loadAccount(str('sign_account_loading')).catch((error: unknown) => {
    discardSignIn();
    throw error;
  });
  if (!account) return;
  const accountInfo = {
    ...account,
    // Remembers on this device that an account has signed in.
    isSavedPrevious: true,
    phoneAreaCode,
    ...(countryInfo && { countryInfo }),
  };
  StorageUtils.setString('KEY_LAST_LOGIN_WAY', signInMethod);
  dispatch(AccountAction.signIn, accountInfo);
  // `loadAccount` has just loaded the user's data.
  AccountManager.shared.refreshAccountInfo({ refreshUserInfo: false, newRegister: isSignUp });
  onSuccess?.(account);
  // Continues the action that required a sign-in, unless the user has already left the sign-in pages.
  if (leaveSignPages()) signSuccessCallback?.();
  // New users continue with the identity verification. Other unverified users see an alert about it: the reset makes it due.
  if (isSignUp) {
    // "signUp" allows users to postpone it, "home_force_page" is only for analytics.
    showKYCLevelPage({ str, navigation, accountInfo, locale }, 'signUp', 'home_force_page');
    return;
  }
  resetKYCLevelGuide();
  showKYCLevelGuide({ str, navigation, accountInfo, locale });
};
