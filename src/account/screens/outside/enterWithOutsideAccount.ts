/*
 * Fetches the account that is now signed in, hands it to keepSignIn, and only then closes the
 * sign-in pages and shows a guide. If the request fails, the promise rejects before any of this,
 * so the pages are still there for the caller to report on.
 */
import { firstValueFrom } from 'rxjs';
import { AccountManager } from '../../manager/AccountManager';
import type { AccountInfo } from '../../state/accountInfo';
import type { ThirdAccountType } from '../../verification/vocabulary/ThirdAccountType';
import { renewKYCLevelGuide, showKYCLevelGuide } from '../guides/showKYCLevelGuide';
import { showKYCLevelPage } from '../guides/showKYCLevelPage';
import { keepSignIn } from '../sign/keepSignIn';
import { popToRoot } from '../sign/rootStack';
import type { SignTools } from './useSignTools';

/** Makes the account that the service has let in the app's own, and brings the user back to where they were. */
export const enterWithOutsideAccount = async (
  type: ThirdAccountType,
  isSignUp: boolean,
  tools: SignTools,
  onSuccess?: (account: AccountInfo) => void,
) => {
  const { navigation, st: str, locale, theme, signSuccessCallback } = tools;
  const account = await firstValueFrom(AccountManager.shared.requestAccountInfo());
  // The guides below work with what keepSignIn returns, while onSuccess gets the account as it was
  // fetched.
  const accountInfo = keepSignIn(account, type);
  onSuccess?.(account);
  popToRoot();
  signSuccessCallback?.();
  // The return keeps the second guide from opening on top of this page.
  if (isSignUp) {
    showKYCLevelPage({ str, navigation, accountInfo, locale }, 'signUp', 'home_force_page');
    return;
  }
  renewKYCLevelGuide();
  showKYCLevelGuide({ str, theme, navigation, accountInfo, locale });
};
