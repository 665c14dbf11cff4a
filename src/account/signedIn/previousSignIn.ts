import type { AccountInfo, PreviousSignIn } from '@/account/state/accountInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { currentValueOf } from '@/network/store/currentValueOf';
import { StorageUtils } from '@/network/store/StorageUtils';
import { isOwnDevice } from '@/platform/device/isOwnDevice';

const accountsKey = 'KEY_MULTIPLE_ACCOUNTS';

type KnownAccount = Pick<AccountInfo, 'userId' | 'nickname' | 'avatar' | 'accounts'>;

/**
 * Adds the account to those that have signed in on this phone, latest first. The list contains no tokens. Browsers don't store it,
 * as they may be shared.
 */
export const saveMultipleAccountInLocal = ({ userId, nickname, avatar, accounts }: AccountInfo) => {
  if (!userId || !isOwnDevice) return;
  const storedAccounts = StorageUtils.getObject<KnownAccount[]>(accountsKey);
  const otherAccounts = (Array.isArray(storedAccounts) ? storedAccounts : []).filter(
    (account) => account.userId !== userId,
  );
  StorageUtils.setObject(accountsKey, [{ userId, nickname, avatar, accounts }, ...otherAccounts]);
};

/** Stores data that simplifies the next sign-in. `isSavedPrevious`: a user has signed in on this device, now or before. */
export const savePreviousSignIn = ({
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

export const readPreviousSignIn = () =>
  currentValueOf(LocalStorage.getObject<PreviousSignIn>(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO));
