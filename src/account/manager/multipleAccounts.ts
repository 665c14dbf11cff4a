import { StorageUtils } from '@/network/store/StorageUtils';
import type { AccountInfo } from '../state/accountInfo';

const key = 'KEY_MULTIPLE_ACCOUNTS';

type KnownAccount = Pick<AccountInfo, 'userId' | 'nickname' | 'avatar' | 'accounts'>;

/** Remembers who has signed in on this phone, the latest first. Their tokens are kept for none but the signed-in one. */
export const saveMultipleAccountInLocal = ({ userId, nickname, avatar, accounts }: AccountInfo) => {
  if (!userId) return;
  const known = StorageUtils.getObject<KnownAccount[]>(key);
  const others = (Array.isArray(known) ? known : []).filter((account) => account.userId !== userId);
  StorageUtils.setObject(key, [{ userId, nickname, avatar, accounts }, ...others]);
};
