import { first, map, merge, Observable, of, switchMap } from 'rxjs';
import { accountInfo, type AccountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { AccountManager } from './AccountManager';
import { createTradingTokens } from './tradingTokens';

/** Emits the account once, as soon as it is restored. */
const restoredAccount$ = new Observable<AccountInfo>((subscriber) => {
  const emitIfInitialized = () => {
    const currentAccount = accountInfo.read();
    if (currentAccount.isInitialized) subscriber.next(currentAccount);
  };
  const unsubscribe = AppStore.subscribe(emitIfInitialized);
  emitIfInitialized();
  return unsubscribe;
}).pipe(first());

/** Emits the user's id once the account is restored, and after each change of the user: "register" stands for listening. */
const registerUserId = () => merge(restoredAccount$, userChange$).pipe(map(() => accountInfo.read().userId));

/** Undefined for guests. Waits until the account is restored. */
const getAccessToken: TradeDependency['getAccessToken'] = () =>
  restoredAccount$.pipe(
    switchMap(() => {
      const { shared } = AccountManager;
      return shared.getRefreshToken() ? shared.getAccessToken() : of(undefined);
    }),
  );

/** Dependencies that lower layers need from the account. */
export const accountDependency = {
  getAccessToken,
  renewAccessToken: () => AccountManager.shared.replaceRejectedToken(),
  ...createTradingTokens(getAccessToken),
  getUserId: () => restoredAccount$.pipe(map(({ userId }) => userId)),
  registerUserId,
  /**
   * A secret for encrypting the data that the app stores for this user: the user's id, the exact time of the sign-up, and the id of
   * the trading key. The servers return the last two only to the signed-in user. All three are loaded by each sign-in and never
   * change, unlike tokens.
   */
  getUserSecret: () =>
    restoredAccount$.pipe(
      map(({ userId, createTime, apiKey }) => userId && [userId, createTime, apiKey?.key_id].join('/')),
    ),
  /** The server's id of the user's trading key. Each account has only one, so `_key` has no effect. */
  getApiKeyCloudId: (_key: string) => restoredAccount$.pipe(map(({ apiKey }) => apiKey?.key_id)),
};
