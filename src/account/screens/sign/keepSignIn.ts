/*
 * Records a successful sign-in in device storage and in the store, then returns the merged
 * account. The storage is written before the `signIn` action is dispatched, and the refresh comes
 * last.
 */
import { dispatch } from '@/base/store/store';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { AccountManager } from '../../manager/AccountManager';
import { AccountAction, type AccountInfo, type PreviousSignIn } from '../../state/accountInfo';
import type { SignInSignUpItemType } from './SignInSignUpItemType';

/** Makes an account that the service has let in the app's own, and remembers the way for the next time. */
export const keepSignIn = (
  account: AccountInfo,
  way: SignInSignUpItemType,
  { phoneAreaCode = '', countryInfo }: Pick<PreviousSignIn, 'phoneAreaCode' | 'countryInfo'> = {},
): AccountInfo => {
  // A missing `countryInfo` is left out rather than set to undefined, which would overwrite the
  // account's own value in the merge below.
  const previous = { isSavedPrevious: true, phoneAreaCode, ...(countryInfo && { countryInfo }) };
  StorageUtils.setString('KEY_LAST_LOGIN_WAY', way);
  LocalStorage.setObject(LocalStorageKey.SAVE_PREVIOUS_ACCOUNT_INFO, {
    ...previous,
    previousAccounts: account.accounts,
  });
  // `previous` comes last, so its area code replaces one in `account`, even when it is empty.
  const record = { ...account, ...previous };
  dispatch(AccountAction.signIn, record);
  AccountManager.shared.refreshAccountInfo({ refreshUserInfo: false, newRegister: false });
  return record;
};
