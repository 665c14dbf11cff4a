import { accountStore } from '@/account/client/accountStore';
import { type AccountInfo, accountInfo, isOwnDevice, type PreviousSignIn } from '@/account/state/accountInfo';
import { AppStore } from '@/base/store/store';
import { pendingChangeStore } from '@/change/recovery/pendingChangeStore';
import { Log } from '@/network/log/Log';
import { currentValueOf } from '@/network/store/currentValueOf';
import { parseStored } from '@/network/store/json';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { keyValueStore } from '@/platform/store/keyValueStore';

const accountsKey = 'KEY_MULTIPLE_ACCOUNTS';

type KnownAccount = Pick<AccountInfo, 'userId' | 'nickname' | 'avatar' | 'accounts'>;

/** Remembers who has signed in on this phone, the latest first. Their tokens are kept for none but the signed-in one. */
export const saveMultipleAccountInLocal = ({ userId, nickname, avatar, accounts }: AccountInfo) => {
  if (!userId || !isOwnDevice) return;
  const known = StorageUtils.getObject<KnownAccount[]>(accountsKey);
  const others = (Array.isArray(known) ? known : []).filter((account) => account.userId !== userId);
  StorageUtils.setObject(accountsKey, [{ userId, nickname, avatar, accounts }, ...others]);
};

/** What helps with the next sign-in. */
const keepPrevious = ({ isSavedPrevious, previousAccounts, phoneAreaCode, countryInfo }: AccountInfo) =>
  LocalStorage.setObject(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO, {
    isSavedPrevious,
    phoneAreaCode,
    countryInfo,
    ...(isOwnDevice && { previousAccounts }),
  });

export const readPrevious = () =>
  currentValueOf(LocalStorage.getObject<PreviousSignIn>(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO));

export const readAccount = async () => parseStored<AccountInfo>(await accountStore.get()) ?? {};

/** Amounts are asked for anew at each start: none is left lying. */
const withoutAmounts = (name: string, value: unknown) => (name.endsWith('_amount') ? undefined : value);

const tellFailure = (error: unknown) => Log.e('account', 'The account cannot be stored', error);

/** Whose traces a browser holds. */
const ownerKey = 'KEY_BROWSER_USER';

/** What other areas remember of their user, and don't name after them: the next one would take it for their own. */
const namelessTraces = [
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
  'KEY_COPY_BOT_TIP_TYPE_TIME',
  'STOP_LOSS_DELAY_HISTORY_SET',
];

/** Removes the account, and what its user has left. What bears their name waits for them, but on no browser. */
const forgetAccount = (userId: string) => {
  accountStore.remove().catch(tellFailure);
  pendingChangeStore.forget();
  const traces = isOwnDevice ? namelessTraces : [userId, ...namelessTraces];
  for (const key of keyValueStore.keys())
    if (traces.some((trace) => key.includes(trace))) keyValueStore.remove(key);
};

/** A sign-in can end with the browser, and no sign-out: what it has left goes with the next start. */
export const forgetEndedSession = async (isOver: () => Promise<boolean>) => {
  const userId = keyValueStore.get(ownerKey);
  if (!userId || !(await isOver())) return;
  forgetAccount(userId);
  // The first page can have been quicker, and read what was still there.
  notifyUserChange();
};

/**
 * Writes every change of the account down at once, so that a restart finds it, and removes it with the sign-out. What
 * `takeOver` does comes from the store itself, and is not written again.
 */
export const keepAccount = (isForSession: () => boolean) => {
  let kept = accountInfo.read();
  let isTakingOver = false;
  AppStore.subscribe(() => {
    const account = accountInfo.read();
    if (account === kept || !account.isInitialized) return;
    const { userId } = kept;
    kept = account;
    if (isTakingOver) return;
    if (account.userId) {
      accountStore.set(JSON.stringify(account, withoutAmounts), isForSession()).catch(tellFailure);
      if (account.userId === userId) return;
      if (!isOwnDevice) keyValueStore.set(ownerKey, account.userId);
      if (account.isSavedPrevious) keepPrevious(account);
    } else if (userId) forgetAccount(userId);
  });
  return {
    takeOver: (change: () => void) => {
      isTakingOver = true;
      change();
      isTakingOver = false;
    },
  };
};
