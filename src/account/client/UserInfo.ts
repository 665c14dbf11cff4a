import { defineRecord, id, list, text, textList, textOf, time, word } from '@/network/answer/fields';
import { named } from '@/network/named';
import { AccountType, accountTypeOf } from './AccountType';

export const AccountStatus = named('confirmed');
export type AccountStatus = keyof typeof AccountStatus;

/** The address that an account was made with, or one that was bound later. */
export const AccountInfoTag = named('master', 'bind');
export type AccountInfoTag = keyof typeof AccountInfoTag;

const readTold = defineRecord({
  account: id(),
  account_type: word(AccountType),
  account_info_tag: word(AccountInfoTag),
  account_status: word(AccountStatus),
});
const readIdentity = (answer: unknown): ReturnType<typeof readTold> => {
  const identity = readTold(answer);
  return { ...identity, account_type: accountTypeOf(identity.account_type, identity.account) };
};

/** What the account service says of the signed-in user. */
export const readUserInfo = defineRecord({
  uid: { read: (value) => (typeof value === 'number' ? value : textOf(value)) },
  user_id: id(),
  accounts: list(readIdentity),
  nickname: text(),
  create_time: time(),
  /** Where the user's picture lies; nothing for one without a picture. */
  head_path: text(),
  from_app: text(),
  /** The kinds of trading account that are open. */
  account_type_opened: textList(),
});
type Told = ReturnType<typeof readUserInfo>;
export type UserInfo = Pick<Told, 'user_id' | 'accounts'> & Partial<Told>;
