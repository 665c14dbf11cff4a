import type { AccountIdentity, AccountInfo } from './accountInfo';
import { Desensitized } from './Desensitized';

/** The newest address of a kind, or nothing. */
export const findAccount = (accounts: AccountIdentity[] | undefined, type: AccountIdentity['account_type']) =>
  accounts?.findLast(({ account_type }) => account_type === type)?.account ?? '';

/** By which address the user knows the account: the e-mail address, or else the phone number. */
export const displayAccount = ({ accounts }: Pick<AccountInfo, 'accounts'>, isMasked = false): string => {
  const email = findAccount(accounts, 'email');
  const phone = findAccount(accounts, 'phone_number');
  if (!isMasked) return email || phone;
  return email ? Desensitized.desensitizedEmail(email) : Desensitized.desensitizedPhone(phone);
};

/** What others may see of the user: the name they chose, or else a masked address. */
export const displayNickname = (account: Pick<AccountInfo, 'accounts' | 'nickname'>): string =>
  account.nickname || displayAccount(account, true);
