import {
  defineRecord,
  enumValue,
  id,
  list,
  text,
  textList,
  time,
  toOptionalText,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { AccountType, accountTypeOf } from './AccountType';

export const AccountStatus = stringEnum('confirmed');
export type AccountStatus = keyof typeof AccountStatus;

/** `master` is the address of the sign-up, `bind` one that was added later. */
export const AccountInfoTag = stringEnum('master', 'bind');
export type AccountInfoTag = keyof typeof AccountInfoTag;

const readRawIdentity = defineRecord({
  /** Email address or phone number, which may be masked. */
  account: id(),
  account_type: enumValue(AccountType),
  account_info_tag: enumValue(AccountInfoTag),
  account_status: enumValue(AccountStatus),
});
const readIdentity = (response: unknown): ReturnType<typeof readRawIdentity> => {
  const identity = readRawIdentity(response);
  // Derives a missing type from the address.
  return { ...identity, account_type: accountTypeOf(identity.account_type, identity.account) };
};

/** The signed-in user's account. */
export const readUserInfo = defineRecord({
  /** The public id, which users can copy. Requests use `user_id`. */
  uid: { read: (value) => (typeof value === 'number' ? value : toOptionalText(value)) },
  user_id: id(),
  accounts: list(readIdentity),
  nickname: text(),
  create_time: time(),
  /** URL of the profile picture, if any. */
  head_path: text(),
  /** Only kept as `AccountInfo.fromApp`, which no page uses at present. */
  from_app: text(),
  /** Types of trading accounts that are open. */
  account_type_opened: textList(),
});
type UserInfoResponse = ReturnType<typeof readUserInfo>;
export type UserInfo = Pick<UserInfoResponse, 'user_id' | 'accounts'> & Partial<UserInfoResponse>;
