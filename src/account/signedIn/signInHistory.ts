import type { AccountInfo, SignInDefaults } from '@/account/state/accountInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { currentValueOf } from '@/network/store/currentValueOf';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isOwnDevice } from '@/platform/device/isOwnDevice';

// Stores earlier sign-ins on this device, in two places:
// - `saveSignInDefaults` stores what the next sign-in form is filled in with, from the latest account only.
// - `saveMultipleAccountInLocal` stores a list of all accounts, which no page uses at present.

const allAccountsKey = 'KEY_MULTIPLE_ACCOUNTS';

/** `accounts`: the email address and phone number with which the user signs in. */
type StoredAccount = Pick<AccountInfo, 'userId' | 'nickname' | 'avatar' | 'accounts'>;

/** Adds the account to the list, latest first and without its tokens. Browsers don't store the list, as they may be shared. */
export const saveMultipleAccountInLocal = ({ userId, nickname, avatar, accounts }: AccountInfo) => {
  if (!userId || !isOwnDevice) return;
  const storedAccounts = StorageUtils.getObject<StoredAccount[]>(allAccountsKey);
  const otherAccounts = (Array.isArray(storedAccounts) ? storedAccounts : []).filter(
    (account) => account.userId !== userId,
  );
  StorageUtils.setObject(allAccountsKey, [{ userId, nickname, avatar, accounts }, ...otherAccounts]);
};

/**
 * `isSavedPrevious` means that a user has signed in on this device, now or before. `previousAccounts` are the email address and phone
 * number of the latest account.
 */
export const saveSignInDefaults = ({
  isSavedPrevious,
  previousAccounts,
  phoneAreaCode,
  countryInfo,
}: AccountInfo) =>
  LocalStorage.setObject(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO, {
    isSavedPrevious,
    phoneAreaCode,
    countryInfo,
    ...(isOwnDevice && { previousAccounts }),
  });

export const readSignInDefaults = () =>
  currentValueOf(LocalStorage.getObject<SignInDefaults>(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO));
