import { catchError, EMPTY, exhaustMap, filter } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { AccountManager } from './AccountManager';

/**
 * Notices, whenever the app is looked at again, what has become of its user on other devices. A phone number that was added
 * there is known here, too. And who was signed out there is signed out here: the refusal itself ends the sign-in on this
 * phone, where a page that asks nothing more would go on showing what is theirs.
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
