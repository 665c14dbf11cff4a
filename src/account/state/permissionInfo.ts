import { dispatch } from '@/base/store/store';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { TYPE_ACCOUNT_PERMISSION_INFO } from './accountInfo';

/** What a moderator may do to the posts of others, as the server says it. Most users may do nothing of it. */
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

/** Keeps the user's rights for this run and for the next start. Without a record, the user has none. */
export const changePermissionInfo = (permissionInfo: PermissionInfo = defaultPermissionInfo) => {
  store(permissionInfo);
  dispatch(TYPE_ACCOUNT_PERMISSION_INFO, { permissionInfo });
};

/** Brings back the rights that were stored. */
export const initPermissionInfo = () => {
  LocalStorage.getObject<PermissionInfo>(LocalStorageKey.KEY_PERMISSION_INFO).subscribe((stored) => {
    if (stored) changePermissionInfo(stored);
  });
};
