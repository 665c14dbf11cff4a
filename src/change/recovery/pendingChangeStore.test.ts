import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
// The version for phones: without the extension, tests would load the one for browsers.
import { pendingChangeStore } from './pendingChangeStore.ts';

test('keeps values in memory while the storage of the phone is full', async () => {
  const write = vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('Failed to set value');
  });
  await pendingChangeStore.set('change/order', 'sent');
  expect(pendingChangeStore.get('change/order')).toBe('sent');
  await pendingChangeStore.set('change/order', undefined);
  expect(pendingChangeStore.get('change/order')).toBeUndefined();
  write.mockRestore();
  await pendingChangeStore.set('change/order', 'sent');
  expect(keyValueStore.get('change/order')).toBe('sent');
});
