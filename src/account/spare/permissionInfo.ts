// Spare: not used at present. `changePermissionInfo` replaces the stored permissions instead.

import { defaultPermissionInfo } from '@/account/state/permissionInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';

/** Resets the stored permissions. The permissions in memory stay until the app restarts. */
export const resetLocalPermissionInfo = () =>
  LocalStorage.setObject(LocalStorageKey.KEY_PERMISSION_INFO, defaultPermissionInfo);
