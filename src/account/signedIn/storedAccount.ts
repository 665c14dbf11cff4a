import { accountStore } from '@/account/client/accountStore';
import { type AccountInfo, accountInfo } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import { removeAddedLanguages } from '@/base/texts/AppLang';
import { Log } from '@/network/log/Log';
import { parseStored } from '@/network/store/json';
import { notifyUserChange } from '@/network/user/userChange';
import { isOwnDevice } from '@/platform/device/isOwnDevice';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { saveSignInDefaults } from './signInHistory';

export const readAccount = async () => parseStored<AccountInfo>(await accountStore.get()) ?? {};

/** Balances are reloaded at each start and must not be stored. */
const withoutAmounts = (name: string, value: unknown) => (name.endsWith('_amount') ? undefined : value);

const logError = (error: unknown) => Log.e('account', 'The account cannot be stored', error);

/** Id of the user whose data this browser stores. */
const ownerKey = 'KEY_BROWSER_USER';

/** Keys, or parts of them, of user data that is stored without the user's id. The next user to sign in would otherwise see it. */
const keysWithoutUserId = [
  ownerKey,
  'KEY_EXCHANGE_PAIR',
  'KEY_FUTURE_EXCHANGE_PAIR',
  'KEY_SELECTED_',
  'SimpleFutures',
  'futures_',
  'KEY_TRADE_BASE_PRICE_TYPE',
  'KEY_QUICK_BUY_',
  'KEY_COIN_JOURNAL_WHITELIST',
  'WALLET_TAGS_CONFIG',
  '_SEARCH_HISTORY',
  'KEY_TRELM_QUICK_TRADE_SETTING',
  'KEY_TWITTER_OAUTH_INFO',
  'KEY_FAVOR_SYMBOLS_LIST',
  'KEY_SENT_CODES',
  'KEY_INVITE_INFO',
  'KEY_COPY_BOT_TIP_TYPE_TIME',
  'STOP_LOSS_DELAY_HISTORY_SET',
];

/**
 * Deletes the account and the user's data from this device. Phones keep data that is stored under the user's id, as they
 * belong to one person. Browsers don't, as other people may use them.
 */
const deleteAccountData = (userId: string) => {
  accountStore.remove().catch(logError);
  removeAddedLanguages().catch(logError);
  const keyParts = isOwnDevice ? keysWithoutUserId : [userId, ...keysWithoutUserId];
  for (const key of keyValueStore.keys())
    if (keyParts.some((keyPart) => key.includes(keyPart))) keyValueStore.remove(key);
};

/** Id of the user whose data this browser stores. Undefined after a sign-out, and on phones. */
export const readDataOwner = () => keyValueStore.get(ownerKey);

/** Deletes the data of a user who was signed in before the app started. */
export const deleteEarlierData = (userId: string) => {
  deleteAccountData(userId);
  // The first page may already have read the old data.
  notifyUserChange();
};

/**
 * Stores each change of the account, and deletes it after a sign-out. `isForSession`: the sign-in ends when the browser is closed.
 */
export const persistAccount = (isForSession: () => boolean) => {
  let lastAccount = accountInfo.read();
  let isPaused = false;
  AppStore.subscribe(() => {
    const account = accountInfo.read();
    if (account === lastAccount || !account.isInitialized) return;
    const { userId: previousUserId } = lastAccount;
    lastAccount = account;
    if (isPaused) return;
    if (account.userId) {
      accountStore.set(JSON.stringify(account, withoutAmounts), isForSession()).catch(logError);
      if (account.userId === previousUserId) return;
      if (!isOwnDevice) keyValueStore.set(ownerKey, account.userId);
      // `isSavedPrevious` is set when a sign-in page completes. It's missing if the app was closed during the first sign-in: the
      // country that the user has selected for the phone number is then unknown.
      const { isSavedPrevious: hasCompletedSignIn } = account;
      if (hasCompletedSignIn) saveSignInDefaults(account);
    } else if (previousUserId) deleteAccountData(previousUserId);
  });
  return {
    /** Applies a change that another tab has already stored. */
    applyWithoutStoring: (applyChange: () => void) => {
      isPaused = true;
      applyChange();
      isPaused = false;
    },
  };
};
