import { HMAccount } from '@/account/client/HMAccount';
import { HMAccountTokenStorageImpl } from '@/account/client/HMAccountTokenStorageImpl';
import { unconfirmedSignOuts } from '@/account/client/unconfirmedSignOuts';
import { accountErrors } from '@/account/errors/accountErrors';
import {
  addDefaultFavoriteSymbols,
  defaultFavoriteList,
  favouriteSymbols,
  copyGuestFavorites,
} from '@/account/favourites/favouriteSymbols';
import { guestFavorites } from '@/account/favourites/guestFavorites';
import { HMAccountConfig } from '@/account/protocol/HMAccountConfig';
import { velkorInviteObservable } from '@/account/referral/rebateRequest';
import { AccountAction, type AccountInfo, accountInfo } from '@/account/state/accountInfo';
import { applyIfSameUser } from '@/account/state/applyIfSameUser';
import { initPermissionInfo } from '@/account/state/permissionInfo';
import { registerSignInType } from '@/account/state/signInType';
import { dispatch } from '@/base/store/store';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { LogLevel } from '@/network/log/LogLevel';
import { Constants } from '@/platform/build/constants';
import { createAccountRefreshers } from './accountRefreshers';
import { followOtherTabs } from './followOtherTabs';
import { getApiKey } from './getApiKey';
import { createSignedDevices } from './signedDevices';
import { readSignInDefaults, saveMultipleAccountInLocal as addToSignInHistory } from './signInHistory';
import { deleteEarlierData, persistAccount, readAccount, readDataOwner } from './storedAccount';
import { createUserTokens } from './userTokens';

/** Milliseconds before a restored account is refreshed, so that the first page renders first. */
const refreshDelay = 1000;

const createClient = () => {
  HMAccountConfig.DEBUG = Constants.debug;
  const betaKey = process.env.EXPO_PUBLIC_BETA_ACCOUNT_KEY;
  if (Constants.useBetaApi && betaKey) HMAccountConfig.RSAPublicKey = betaKey;
  const { clientId, deviceId } = Constants;
  return new HMAccount({ clientId, deviceId, host: getHostConfig().accountServiceHost });
};

const logError = (error: unknown) => {
  const text = `init account info error ${String(error)}`;
  getTradeDependencyInstance().log(LogLevel.LEVEL_INFO, 'account', text);
};

/** Empty if the account can't be read. */
const readAccountIfPossible = () =>
  readAccount().catch((error: unknown): AccountInfo => {
    logError(error);
    return {};
  });

/**
 * Connects the parts of the account: the tokens, the stored account, and the functions that refresh it. `initAccountInfo` runs when
 * the app starts.
 */
const create = () => {
  const hmAccount = createClient();
  const userTokens = createUserTokens(hmAccount);
  /** Called if the tokens belong to another user than the stored account. Loads the account of the tokens instead. */
  const replaceAccount = () => {
    userTokens.forgetAccount({ areTokensKept: true });
    loadAccountOfTokens();
  };
  const refreshers = createAccountRefreshers(hmAccount, replaceAccount);
  /** Whether the sign-in ends when the browser is closed. */
  const isForSession = () => hmAccount.tokenStorate.isForSession;
  registerSignInType(isForSession);
  const storedAccount = persistAccount(isForSession);

  /**
   * Reloads everything about the user. `refreshUserInfo`: false if the account itself was just loaded. `newRegister`: the user has
   * just signed up.
   */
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
    // Loads the code for signing out, which must also work offline.
    unconfirmedSignOuts.prepare();
    copyGuestFavorites();
    // Adding default favourites refreshes the list itself.
    if (newRegister) addDefaultFavoriteSymbols();
    else favouriteSymbols.refreshFavoriteSymbols();
    addToSignInHistory(accountInfo.read());
  };

  const delayRefreshAccountInfo = (userId: string) =>
    setTimeout(() => {
      if (accountInfo.read().userId === userId) refreshAccountInfo();
    }, refreshDelay);

  const loadAccountOfTokens = () =>
    applyIfSameUser(refreshers.requestAccountInfo(), (account) => {
      dispatch(AccountAction.signIn, account);
      refreshAccountInfo({ refreshUserInfo: false });
    });

  /** Shows the stored account immediately, and refreshes it afterwards. */
  const restore = (stored: AccountInfo) => {
    // The defaults for the next sign-in form, such as the phone's country, are stored separately: guests have them, too.
    const account: AccountInfo = { ...stored, ...readSignInDefaults() };
    if (!account.userId) account.favoriteSymbols = guestFavorites.read();
    dispatch(AccountAction.init, account);
    if (account.userId) delayRefreshAccountInfo(account.userId);
  };

  followOtherTabs({ hmAccount, userTokens, storedAccount, restore, onError: logError });

  /** Temporary sign-ins end with the browser, without a sign-out, so their data is still stored at the next start. */
  const deleteDataOfEndedSignIn = async () => {
    const userId = readDataOwner();
    if (!userId) return;
    try {
      // Another tab may have signed in meanwhile.
      await hmAccount.tokenStorate.loadFromOtherTab();
    } catch {
      // The user may still be signed in.
      return;
    }
    if (!userTokens.getRefreshToken()) deleteEarlierData(userId);
  };

  /** Restores the account that was signed in when the app was closed. */
  const initAccountInfo = async () => {
    try {
      hmAccount.tokenStorate = await HMAccountTokenStorageImpl.getTokenStorage();
      if (!userTokens.getRefreshToken()) await deleteDataOfEndedSignIn();
      // Checked again, as the tokens of another tab may have been found.
      if (!userTokens.getRefreshToken()) {
        restore({});
        return;
      }
      restore(await readAccountIfPossible());
      // The account is missing if the app was closed during the sign-in, or if it can't be read.
      if (!accountInfo.read().userId) loadAccountOfTokens();
    } catch (error) {
      logError(error);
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
    ...userTokens,
    ...createSignedDevices(hmAccount),
    ...refreshers,
    ...favouriteSymbols,
  };
};

let shared: ReturnType<typeof create> | undefined;

/** The signed-in account, created on first use. Also has the functions of `accountErrors`. */
export const AccountManager = {
  get shared() {
    return (shared ??= create());
  },
  velkorInviteObservable,
  ...accountErrors,
};
