import { HMAccount } from '@/account/client/HMAccount';
import { HMAccountTokenStorageImpl } from '@/account/client/HMAccountTokenStorageImpl';
import { secureStore } from '@/account/client/secureStore';
import { accountErrors } from '@/account/errors/accountErrors';
import {
  addDefaultFavoriteSymbols,
  defaultFavoriteList,
  favouriteSymbols,
} from '@/account/favourites/favouriteSymbols';
import { guestFavorites } from '@/account/favourites/guestFavorites';
import { HMAccountConfig } from '@/account/protocol/HMAccountConfig';
import { velkorInviteObservable } from '@/account/referral/rebateRequest';
import { AccountAction, type AccountInfo, accountInfo } from '@/account/state/accountInfo';
import { initPermissionInfo } from '@/account/state/permissionInfo';
import { lendSessionEnd } from '@/account/state/sessionEnd';
import { takeRefreshed } from '@/account/state/takeRefreshed';
import { dispatch } from '@/base/store/store';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { LogLevel } from '@/network/log/LogLevel';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { Constants } from '@/platform/build/constants';
import { createAccountRefreshers } from './accountRefreshers';
import { getApiKey } from './getApiKey';
import {
  forgetEndedSession,
  keepAccount,
  readAccount,
  readPrevious,
  saveMultipleAccountInLocal,
} from './rememberedAccount';
import { createSignedDevices } from './signedDevices';
import { createUserTokens } from './userTokens';

/** The first page draws before the servers are asked about a restored account. */
const refreshDelay = 1000;

const createClient = () => {
  HMAccountConfig.DEBUG = Constants.debug;
  const betaKey = process.env.EXPO_PUBLIC_BETA_ACCOUNT_KEY;
  if (Constants.useBetaApi && betaKey) HMAccountConfig.RSAPublicKey = betaKey;
  const { clientId, deviceId } = Constants;
  return new HMAccount({ clientId, deviceId, host: getHostConfig().accountServiceHost });
};

const tellFailure = (error: unknown) => {
  const text = `init account info error ${String(error)}`;
  getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, 'account', text);
};

const create = () => {
  const hmAccount = createClient();
  const session = createUserTokens(hmAccount);
  const refreshers = createAccountRefreshers(hmAccount, () => {
    session.forgetAccount({ areTokensKept: true });
    finishSignIn();
  });
  const isForSession = () => hmAccount.tokenStorate.isForSession;
  lendSessionEnd(isForSession);
  const kept = keepAccount(isForSession);

  const refreshAccountInfo = ({ refreshUserInfo = true, newRegister = false } = {}) => {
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
    saveMultipleAccountInLocal(accountInfo.read());
  };

  const delayRefreshAccountInfo = (userId: string) =>
    setTimeout(() => {
      if (accountInfo.read().userId === userId) refreshAccountInfo();
    }, refreshDelay);

  /** There are tokens, and no account yet: the app was closed in the middle of a sign-in. */
  const finishSignIn = () =>
    takeRefreshed(refreshers.requestAccountInfo(), (account) => {
      dispatch(AccountAction.signIn, account);
      refreshAccountInfo({ refreshUserInfo: false });
    });

  /** Shows the account that the tokens stand for, as it was last known, and asks for news of it. */
  const restore = (stored: AccountInfo) => {
    const account: AccountInfo = { ...stored, ...readPrevious() };
    if (!account.userId) account.favoriteSymbols = guestFavorites.read();
    dispatch(AccountAction.init, account);
    if (account.userId) delayRefreshAccountInfo(account.userId);
  };

  /** Another tab of the browser has signed in or out, or has new tokens: this one does as it did. */
  const followOtherTab = async () => {
    const last = session.getRefreshToken();
    await hmAccount.tokenStorate.takeOver();
    const current = session.getRefreshToken();
    const isSame = current !== undefined && current === last;
    // The record of the account can be missing for a moment, or for good: the user of these tokens is signed in all the same.
    if (isSame && accountInfo.read().userId) return;
    const stored = current ? await readAccount() : {};
    const { userId, isInitialized } = accountInfo.read();
    if (!isInitialized || stored.userId === userId) return;
    hmAccount.signIns += 1;
    kept.takeOver(() => {
      if (userId) session.forgetAccount({ areTokensKept: true });
      if (stored.userId) restore(stored);
    });
    if (!stored.userId) return;
    const { returnFromSignIn } = await import('@/account/state/signPages');
    returnFromSignIn();
  };
  const followed = new Set<string>([LocalStorageKey.KEY_ACCOUNT_TOKEN, LocalStorageKey.KEY_ACCOUNT_INFO]);
  secureStore.onChangeElsewhere((name) => {
    if (followed.has(name)) followOtherTab().catch(tellFailure);
  });

  /** Another tab can have signed in since the tokens were read; and a store that fails tells nothing. */
  const isNobodySignedIn = () =>
    hmAccount.tokenStorate.takeOver().then(
      () => !session.getRefreshToken(),
      () => false,
    );

  /** Restores the account that was signed in when the app was last closed. */
  const initAccountInfo = async () => {
    try {
      hmAccount.tokenStorate = await HMAccountTokenStorageImpl.getTokenStorage();
      if (!session.getRefreshToken()) await forgetEndedSession(isNobodySignedIn);
      const isSignedIn = Boolean(session.getRefreshToken());
      // Without its record the account is asked for below.
      const readStored = () =>
        readAccount().catch((error: unknown): AccountInfo => {
          tellFailure(error);
          return {};
        });
      restore(isSignedIn ? await readStored() : {});
      if (isSignedIn && !accountInfo.read().userId) finishSignIn();
    } catch (error) {
      tellFailure(error);
    }
  };

  return {
    hmAccount,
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
    return (shared ??= create());
  },
  velkorInviteObservable,
  ...accountErrors,
};
