import { first, map, merge, Observable, of, switchMap } from 'rxjs';
import { accountInfo, type AccountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { userChange$ } from '@/network/user/userChange';
import { AccountManager } from './AccountManager';
import { createTradingTokens } from './tradingTokens';

/** The account, as soon as it has been restored. */
const account = new Observable<AccountInfo>((subscriber) => {
  const tell = () => {
    const current = accountInfo.read();
    if (current.isInitialized) subscriber.next(current);
  };
  const leave = AppStore.subscribe(tell);
  tell();
  return leave;
}).pipe(first());

/** The user's id once the account is known, and then whenever somebody else is signed in. */
const registerUserId = () => merge(account, userChange$).pipe(map(() => accountInfo.read().userId));

/** A guest has no token; a request that is sent while the app starts waits until that is known. */
const getAccessToken: TradeDependency['getAccessToken'] = () =>
  account.pipe(
    switchMap(() => {
      const { shared } = AccountManager;
      return shared.getRefreshToken() ? shared.getAccessToken() : of(undefined);
    }),
  );

/** What the account lends to the layers below it. */
export const accountDependency = {
  getAccessToken,
  renewAccessToken: () => AccountManager.shared.renewRefusedToken(),
  ...createTradingTokens(getAccessToken),
  getUserId: () => account.pipe(map(({ userId }) => userId)),
  registerUserId,
  /** The signed-in account trades with one key. */
  getApiKeyCloudId: (_key: string) => account.pipe(map(({ apiKey }) => apiKey?.key_id)),
};
