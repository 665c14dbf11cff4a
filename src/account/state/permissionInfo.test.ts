import { beforeEach, expect, test } from 'vitest';
import { resetLocalPermissionInfo } from '@/account/spare/permissionInfo';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { accountInfo } from './accountInfo';
import { changePermissionInfo, defaultPermissionInfo, initPermissionInfo } from './permissionInfo';

const { KEY_PERMISSION_INFO } = LocalStorageKey;
const moderator = { ...defaultPermissionInfo, feed_delete: true };
const held = () => accountInfo.read().permissionInfo;

beforeEach(() => changePermissionInfo());

test('rights come back at the next start, and go with a change to none', () => {
  changePermissionInfo(moderator);
  resetLocalPermissionInfo();
  expect(held()).toEqual(moderator);
  initPermissionInfo();
  expect(held()).toEqual(defaultPermissionInfo);
});

test.each(['no JSON', '', 'null'])('the stored text "%s" changes nothing', (text) => {
  changePermissionInfo(moderator);
  LocalStorage.set(KEY_PERMISSION_INFO, text);
  initPermissionInfo();
  expect(held()).toEqual(moderator);
});
