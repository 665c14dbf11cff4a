import { catchError, EMPTY, exhaustMap, filter } from 'rxjs';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { accountInfo } from '@/account/state/accountInfo';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { AccountManager } from './AccountManager';

/**
 * Refreshes the user when the app returns to the foreground, to include changes made on other devices or by a review. If the
 * sign-in was ended there, `getAccessToken` fails and signs the user out here.
 */
export const watchSignIn = () => {
  const { refreshUserInfo, refreshOtpState, getMembership, getAccessToken } = AccountManager.shared;
  return getTradeDependencyInstance()
    .appState.pipe(
      filter((state) => state === AppState.enterToForeground && Boolean(accountInfo.read().userId)),
      exhaustMap(() => getAccessToken().pipe(catchError(() => EMPTY))),
    )
    .subscribe(() => {
      refreshUserInfo();
      refreshOtpState();
      void getMembership();
      refreshKycData({ origin: 'foreground' });
    });
};
