import { lastValueFrom } from 'rxjs';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { AccountManager } from '../../manager/AccountManager';
import type { AccountInfo, PreviousSignIn } from '../../state/accountInfo';
import { renewKYCLevelGuide, showKYCLevelGuide } from '../guides/showKYCLevelGuide';
import { showKYCLevelPage } from '../guides/showKYCLevelPage';
import { keepSignIn } from './keepSignIn';
import { popToRoot } from './rootStack';
import type { SignInSignUpItemType } from './SignInSignUpItemType';
import type { SignTools } from './useSignTools';

interface Options extends Pick<PreviousSignIn, 'phoneAreaCode' | 'countryInfo'> {
  isSignUp?: boolean;
  onSuccess?: (account: AccountInfo) => void;
}

/**
 * The account that the service has let in; nothing when another sign-in has come after it. One lost reply does not send
 * the user back to the beginning.
 */
const requestEnteredAccount = () => {
  const { hmAccount, requestAccountInfo } = AccountManager.shared;
  const { signIns } = hmAccount;
  return requestWithRetry(() => requestAccountInfo(signIns), {
    name: 'requestEnteredAccount',
    maxRetryCount: 2,
  });
};

/** Makes the account that the service has let in the app's own, and brings the user back to where they were. */
export const enterAccount = async (
  way: SignInSignUpItemType,
  tools: SignTools,
  { isSignUp = false, onSuccess, ...previous }: Options = {},
) => {
  const { navigation, st: str, locale, theme, signSuccessCallback } = tools;
  const account = await lastValueFrom(requestEnteredAccount(), { defaultValue: undefined });
  if (!account) return;
  const accountInfo = keepSignIn(account, way, previous);
  onSuccess?.(account);
  popToRoot();
  signSuccessCallback?.();
  if (isSignUp) {
    showKYCLevelPage({ str, navigation, accountInfo, locale }, 'signUp', 'home_force_page');
    return;
  }
  renewKYCLevelGuide();
  showKYCLevelGuide({ str, theme, navigation, accountInfo, locale });
};
