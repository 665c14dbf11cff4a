import { defineRecord, id, list, text, textList, textOf, time, word } from '@/network/answer/fields';
import { named } from '@/network/named';
import { AccountType, accountTypeOf } from './AccountType';

export const AccountStatus = named('confirmed');
export type AccountStatus = keyof typeof AccountStatus;

/** `master` is the address of the sign-up, `bind` one that was added later. */
export const AccountInfoTag = named('master', 'bind');
export type AccountInfoTag = keyof typeof AccountInfoTag;

const readRawIdentity = defineRecord({
  account: id(),
  account_type: word(AccountType),
  account_info_tag: word(AccountInfoTag),
  account_status: word(AccountStatus),
});
const readIdentity = (answer: unknown): ReturnType<typeof readRawIdentity> => {
  const identity = readRawIdentity(answer);
  return { ...identity, account_type: accountTypeOf(identity.account_type, identity.account) };
};

/** The signed-in user's account. */
export const readUserInfo = defineRecord({
  uid: { read: (value) => (typeof value === 'number' ? value : textOf(value)) },
  user_id: id(),
  accounts: list(readIdentity),
  nickname: text(),
  create_time: time(),
  /** URL of the profile picture, if any. */
  head_path: text(),
  from_app: text(),
  /** Types of trading accounts that are open. */
  account_type_opened: textList(),
});
type UserInfoResponse = ReturnType<typeof readUserInfo>;
export type UserInfo = Pick<UserInfoResponse, 'user_id' | 'accounts'> & Partial<UserInfoResponse>;
