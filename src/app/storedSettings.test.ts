/*
 * Checks that one user's stored selection doesn't reach the next: the start steps of the `earn`
 * area must be enough for this, as the test renders no page before it announces the change.
 */
import { expect, test } from 'vitest';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { StorageUtils } from '@/network/store/StorageUtils';
import { notifyUserChange } from '@/network/user/userChange';
import { areas } from './areas';

test('forgets the pair of dual investment bots when the user changes, even if no page has read it', () => {
  for (const start of areas.find(({ name }) => name === 'earn')?.start ?? []) start();
  StorageUtils.setObject(LocalStorageKey.KEY_SELECTED_FINANCIAL_SYMBOL, { data: { base: 'ETH' } });
  notifyUserChange();
  expect(StorageUtils.getObject(LocalStorageKey.KEY_SELECTED_FINANCIAL_SYMBOL)).toBeUndefined();
});
