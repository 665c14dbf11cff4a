import { lastValueFrom } from 'rxjs';
import { showKYCLevelPage } from '@/account/screens/guides/openFirstKycStep';
import { renewKYCLevelGuide, showKYCLevelGuide } from '@/account/screens/guides/showKYCLevelGuide';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction, type AccountInfo, type PreviousSignIn } from '@/account/state/accountInfo';
import { leaveSignPages } from '@/account/state/signPages';
import { dispatch } from '@/base/store/store';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { StorageUtils } from '@/network/store/StorageUtils';
import type { SignInSignUpItemType } from './startEntry';
import type { SignTools } from './useSignTools';

interface Options extends Pick<PreviousSignIn, 'phoneAreaCode' | 'countryInfo'> {
  isSignUp?: boolean;
  onSuccess?: (account: AccountInfo) => void;
}

/** Milliseconds after which a user is told what they still wait for. */
const longestSilence = 5000;

/** Nothing when the sign-in is over before the account could be read. */
const requestEnteredAccount = (waitingText: string) => {
  // It stays until the account is there, and leaves the app to the user.
  const tell = () => ProgressHud.showWithStatus(waitingText, ProgressHUDMaskType.None);
  const waiting = setTimeout(tell, longestSilence);
  return lastValueFrom(AccountManager.shared.requestAccountInfo(), { defaultValue: undefined }).finally(
    () => {
      clearTimeout(waiting);
      ProgressHud.dismiss();
    },
  );
};

/** A sign-in without an account would come to life with the app's next start, whoever holds the phone by then. */
const endSignIn = () => {
  AccountManager.shared.signOut(true).subscribe();
};

/** Makes the account that the service has let in the app's own, and brings the user back to where they were. */
export const enterAccount = async (
  way: SignInSignUpItemType,
  tools: SignTools,
  { isSignUp = false, onSuccess, phoneAreaCode = '', countryInfo }: Options = {},
) => {
  const { navigation, st: str, locale, signSuccessCallback } = tools;
  const account = await requestEnteredAccount(str('sign_account_loading')).catch((refusal: unknown) => {
    endSignIn();
    throw refusal;
  });
  if (!account) return;
  const accountInfo = {
    ...account,
    isSavedPrevious: true,
    phoneAreaCode,
    ...(countryInfo && { countryInfo }),
  };
  StorageUtils.setString('KEY_LAST_LOGIN_WAY', way);
  dispatch(AccountAction.signIn, accountInfo);
  AccountManager.shared.refreshAccountInfo({ refreshUserInfo: false, newRegister: isSignUp });
  onSuccess?.(account);
  if (leaveSignPages()) signSuccessCallback?.();
  if (isSignUp) {
    showKYCLevelPage({ str, navigation, accountInfo, locale }, 'signUp', 'home_force_page');
    return;
  }
  renewKYCLevelGuide();
  showKYCLevelGuide({ str, navigation, accountInfo, locale });
};
