import { defaultPermissionInfo } from '@/account/state/permissionInfo';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';

// Spare: nothing forgets the stored rights alone; `changePermissionInfo` replaces them.

/** Forgets the stored rights; the current run keeps its own. */
export const resetLocalPermissionInfo = () =>
  LocalStorage.setObject(LocalStorageKey.KEY_PERMISSION_INFO, defaultPermissionInfo);
