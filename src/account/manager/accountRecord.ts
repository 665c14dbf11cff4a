import { AccountTradeType } from '@/network/edition/edition';
import { getHostConfig } from '@/network/host/HostConfigManager';
import type { UserInfo } from '../client/UserInfo';

/** The picture of a user who has none. */
export const DEFAULT_AVATAR = 'default/avatar.svg';

/** The user as the app's state holds them. */
export const toAccountRecord = (user: UserInfo) => ({
  isInitialized: true,
  uid: user.uid,
  userId: user.user_id,
  accounts: user.accounts,
  nickname: user.nickname,
  createTime: user.create_time,
  avatar: `${getHostConfig().avatarHost}/${user.head_path || DEFAULT_AVATAR}`,
  fromApp: user.from_app,
  isEnableManualAccount: (user.account_type_opened ?? []).includes(AccountTradeType.trader),
});
