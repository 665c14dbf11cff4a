import { named } from '@/network/named';
import type { AccountType } from './AccountType';

export const AccountStatus = named('confirmed');
export type AccountStatus = keyof typeof AccountStatus;

/** The address that an account was made with, or one that was bound later. */
export const AccountInfoTag = named('master', 'bind');
export type AccountInfoTag = keyof typeof AccountInfoTag;

/** What the account service says of the signed-in user. */
export interface UserInfo {
  uid: string | number;
  user_id: string;
  accounts: {
    account: string;
    account_type: AccountType;
    account_info_tag: AccountInfoTag;
    account_status?: AccountStatus;
  }[];
  nickname: string;
  create_time: number;
  /** Where the user's picture lies; empty for one without a picture. */
  head_path?: string;
  from_app?: unknown;
  /** The kinds of trading account that are open. */
  account_type_opened?: string[];
}
