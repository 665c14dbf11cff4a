/*
 * Checks how permissions in the account data and their stored copy follow each other: a change
 * writes both, a reset only the stored copy, and `initPermissionInfo` loads that copy again.
 */
import { beforeEach, expect, test } from 'vitest';
import { resetLocalPermissionInfo } from '@/account/spare/permissionInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { accountInfo } from './accountInfo';
import { changePermissionInfo, defaultPermissionInfo, initPermissionInfo } from './permissionInfo';

const { KEY_PERMISSION_INFO } = LocalStorageKey;
const moderator = { ...defaultPermissionInfo, feed_delete: true };
const currentPermissions = () => accountInfo.read().permissionInfo;

// Without an argument, it removes all permissions.
beforeEach(() => changePermissionInfo());

test('resetting the stored permissions takes effect at the next start', () => {
  changePermissionInfo(moderator);
  resetLocalPermissionInfo();
  expect(currentPermissions()).toEqual(moderator);
  initPermissionInfo();
  expect(currentPermissions()).toEqual(defaultPermissionInfo);
});

test.each(['no JSON', '', 'null'])('ignores the stored text "%s"', (text) => {
  changePermissionInfo(moderator);
  // Overwrites the copy that the line above has just stored. Text that yields no object, such as
  // 'null', must leave the moderator's permissions in place instead of clearing them.
  LocalStorage.set(KEY_PERMISSION_INFO, text);
  initPermissionInfo();
  expect(currentPermissions()).toEqual(moderator);
});
