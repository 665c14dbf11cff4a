import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { TYPE_ACCOUNT_PERMISSION_INFO } from './accountInfo';

/**
 * Moderation permissions, as named by the server. Most users have none. The app only checks those for bots, `feed_delete` and
 * `feed_delete_for_ban_user`.
 */
export const defaultPermissionInfo = {
  feed_home_page: false,
  feed_delete: false,
  feed_push_hot: false,
  feed_push_hot_comment: false,
  bot_push_top: false,
  push_comment_to_top: false,
  bot_push_hide: false,
  feed_delete_for_ban_user: false,
  new_home_kol_feed_push: false,
  new_home_kol_trading_bot_push: false,
  community_push_top: false,
  symbol_discuss_push_top: false,
};
export type PermissionInfo = typeof defaultPermissionInfo;

const store = (record: PermissionInfo) => LocalStorage.setObject(LocalStorageKey.KEY_PERMISSION_INFO, record);

/** Updates and stores the user's permissions. Without an argument, the user loses all. */
export const changePermissionInfo = (permissionInfo: PermissionInfo = defaultPermissionInfo) => {
  store(permissionInfo);
  dispatch(TYPE_ACCOUNT_PERMISSION_INFO, { permissionInfo });
};

/** Restores the stored permissions. */
export const initPermissionInfo = () => {
  LocalStorage.getObject<PermissionInfo>(LocalStorageKey.KEY_PERMISSION_INFO).subscribe((stored) => {
    if (stored) changePermissionInfo(stored);
  });
};
