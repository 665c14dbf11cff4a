import type { AccountIdentity, AccountInfo } from './accountInfo';
import { Desensitized } from './Desensitized';

/** The account's latest email address or phone number, depending on `type`. Empty if there is none. */
export const findAddress = (accounts: AccountIdentity[] | undefined, type: AccountIdentity['account_type']) =>
  accounts?.findLast(({ account_type }) => account_type === type)?.account ?? '';

/** The email address if there is one, else the phone number. */
export const displayAccount = ({ accounts }: Pick<AccountInfo, 'accounts'>, isMasked = false): string => {
  const email = findAddress(accounts, 'email');
  const phone = findAddress(accounts, 'phone_number');
  if (!isMasked) return email || phone;
  return email ? Desensitized.desensitizedEmail(email) : Desensitized.desensitizedPhone(phone);
};

/** The name shown to others: the nickname, or the masked email address or phone number. */
export const displayNickname = (account: Pick<AccountInfo, 'accounts' | 'nickname'>): string =>
  account.nickname || displayAccount(account, true);
