/*
 * Builds and holds the one object through which the app reaches the signed-in account. `create`
 * wires a client, a session and a set of refreshers together, and they meet in the shared
 * `accountInfo` state: refreshers dispatch into it, and a store subscription writes it to local
 * storage. At start, `initAccountInfo` restores the stored account and dispatches it, then either
 * schedules a refresh or completes an interrupted sign-in. Other areas follow along through
 * `news`.
 */
import { firstValueFrom, Subject } from 'rxjs';
import { AppStore, dispatch } from '@/base/store/store';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { LogLevel } from '@/network/log/LogLevel';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey, type StoredKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/constants';
import { HMAccount } from '../client/HMAccount';
import { HMAccountTokenStorageImpl } from '../client/HMAccountTokenStorageImpl';
import {
  addDefaultFavoriteSymbols,
  defaultFavoriteList,
  favouriteSymbols,
} from '../favourites/favouriteSymbols';
import { guestFavorites } from '../favourites/guestFavorites';
import { accountErrors } from '../errors/accountErrors';
import { HMAccountConfig } from '../protocol/HMAccountConfig';
import { initPermissionInfo } from '../regions/permissionInfo';
import { AccountAction, type AccountInfo, accountInfo, type PreviousSignIn } from '../state/accountInfo';
import { takeRefreshed } from '../state/takeRefreshed';
import { createAccountRefreshers } from './accountRefreshers';
import { createAccountSession } from './accountSession';
import { createSignedDevices } from './signedDevices';
import { getApiKey } from './getApiKey';
import { saveMultipleAccountInLocal } from './multipleAccounts';
import { velkorInviteObservable } from './velkorInviteObservable';

/** The first page draws before the servers are asked about a restored account. */
const refreshDelay = 1000;

/**
 * An absent entry reads as an empty object, so callers can spread the result; every field may be
 * missing.
 */
const read = <T extends object>(key: StoredKey) =>
  firstValueFrom(LocalStorage.getObject<Partial<T>>(key, {}));

const createClient = () => {
  HMAccountConfig.DEBUG = Constants.debug;
  const betaKey = process.env.EXPO_PUBLIC_BETA_ACCOUNT_KEY;
  // The key is replaced on the static config before the client is constructed below.
  if (Constants.useBetaApi && betaKey) HMAccountConfig.RSAPublicKey = betaKey;
  const { clientId, deviceId } = Constants;
  return new HMAccount({ clientId, deviceId, host: getHostConfig().accountServiceHost });
};

/** Writes every change of the account down at once, so that a restart finds it. */
const keepAccountInfo = () => {
  let kept = accountInfo.read();
  AppStore.subscribe(() => {
    const current = accountInfo.read();
    // Compares references, so store changes elsewhere cost no write. Waiting for `isInitialized`
    // keeps the state from before the restore from overwriting the stored account.
    if (current === kept || !current.isInitialized) return;
    kept = current;
    LocalStorage.setObject(LocalStorageKey.KEY_ACCOUNT_INFO, current);
  });
};

const create = () => {
  const hmAccount = createClient();
  /** For areas that keep data of the user: when to load it anew, and when to forget it. */
  const news = new Subject<'refresh' | 'signOut'>();
  const session = createAccountSession(hmAccount, () => {
    news.next('signOut');
    favouriteSymbols.refreshFavoriteSymbols();
  });
  // Runs when the tokens belong to another user: the old account is dropped but the tokens stay,
  // because `finishSignIn` needs them to load the right one. That function is declared further
  // down, which works since this callback runs after `create` has assigned it.
  const refreshers = createAccountRefreshers(hmAccount, () => {
    session.forgetAccount({ areTokensKept: true });
    finishSignIn();
  });
  keepAccountInfo();

  const refreshAccountInfo = ({ refreshUserInfo = true, newRegister = false } = {}) => {
    // `finishSignIn` passes false here, as it has just received the user and the API key from
    // `requestAccountInfo`.
    if (refreshUserInfo) {
      refreshers.refreshUserInfo();
      refreshers.refreshApiKey();
    }
    refreshers.refreshOtpState();
    refreshers.refreshReferralCode();
    refreshers.refreshProfitModel();
    void refreshers.getMembership();
    refreshers.refreshExpertFlag();
    refreshers.getRebateLevelInfo();
    refreshers.updateMyInviter();
    initPermissionInfo();
    // The default ones end with a refresh of their own.
    if (newRegister) addDefaultFavoriteSymbols();
    else favouriteSymbols.refreshFavoriteSymbols();
    news.next('refresh');
    saveMultipleAccountInLocal(accountInfo.read());
  };

  const delayRefreshAccountInfo = (userId: string) =>
    setTimeout(() => {
      // The user may sign out or switch accounts during the delay, so the id is compared again
      // when the timer fires.
      if (accountInfo.read().userId === userId) refreshAccountInfo();
    }, refreshDelay);

  /** There are tokens, and no account yet: the app was closed in the middle of a sign-in. */
  const finishSignIn = () =>
    takeRefreshed(refreshers.requestAccountInfo(), (account) => {
      // The account must be in the state before the refresh, whose parts read `userId` from it.
      dispatch(AccountAction.signIn, account);
      refreshAccountInfo({ refreshUserInfo: false });
    });

  /** Restores the account that was signed in when the app was last closed. */
  const initAccountInfo = async () => {
    try {
      hmAccount.tokenStorate = await HMAccountTokenStorageImpl.getTokenStorage();
      const isSignedIn = Boolean(session.getRefreshToken());
      // Without a refresh token the stored account is ignored, so the app starts as a guest even
      // if an old record is still there.
      const stored = isSignedIn ? await read<AccountInfo>(LocalStorageKey.KEY_ACCOUNT_INFO) : {};
      const previous = await read<PreviousSignIn>(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO);
      // Fields of the previous sign-in win over the same fields in the stored account.
      const account: AccountInfo = { ...stored, ...previous };
      if (!account.userId) account.favoriteSymbols = guestFavorites.read();
      dispatch(AccountAction.init, account);
      // Three outcomes: a known user is refreshed after 1000 ms, tokens without a user finish the
      // sign-in now, and a guest triggers no requests here.
      if (account.userId) delayRefreshAccountInfo(account.userId);
      else if (isSignedIn) finishSignIn();
    } catch (error) {
      const text = `init account info error ${String(error)}`;
      getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, 'account', text);
    }
  };

  return {
    hmAccount,
    news,
    defaultFavoriteList,
    initAccountInfo,
    refreshAccountInfo,
    getApiKey,
    parseKYCLevelTwoReason: accountErrors.parseKYCLevelTwoReason,
    addDefaultFavoriteSymbols,
    ...session,
    ...createSignedDevices(hmAccount),
    ...refreshers,
    ...favouriteSymbols,
  };
};

let shared: ReturnType<typeof create> | undefined;

/** Owns the signed-in account for the whole run. */
export const AccountManager = {
  get shared() {
    // Created on first access, so the host and build settings are read then, and the store
    // subscription is set up once.
    return (shared ??= create());
  },
  velkorInviteObservable,
  ...accountErrors,
};
