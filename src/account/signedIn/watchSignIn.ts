import { catchError, EMPTY, exhaustMap, filter, switchMap } from 'rxjs';
import { accountInfo } from '@/account/state/accountInfo';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { AccountManager } from './AccountManager';

/**
 * Notices, whenever the app is looked at again, that its user was signed out on another device: a page that asks nothing
 * more would go on showing what is theirs. The refusal itself ends the sign-in on this phone.
 */
export const watchSignIn = () => {
  const { hmAccount, getAccessToken } = AccountManager.shared;
  return getTradeDependencyInstance()
    .appState.pipe(
      filter((state) => state === AppState.enterToForeground && Boolean(accountInfo.read().userId)),
      exhaustMap(() =>
        getAccessToken().pipe(
          switchMap(() => hmAccount.getUserInfo()),
          catchError(() => EMPTY),
        ),
      ),
    )
    .subscribe();
};
