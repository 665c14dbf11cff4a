import { catchError, EMPTY, exhaustMap, filter } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { AccountManager } from './AccountManager';

/**
 * Refreshes the user when the app returns to the foreground, to include changes made on other devices. If the sign-in was ended
 * there, `getAccessToken` fails and signs the user out here.
 */
export const watchSignIn = () => {
  const { refreshUserInfo, getAccessToken } = AccountManager.shared;
  return getTradeDependencyInstance()
    .appState.pipe(
      filter((state) => state === AppState.enterToForeground && Boolean(accountInfo.read().userId)),
      exhaustMap(() => getAccessToken().pipe(catchError(() => EMPTY))),
    )
    .subscribe(refreshUserInfo);
};
