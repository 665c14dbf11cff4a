import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
// As on phones.
import { pendingChangeStore } from './pendingChangeStore.ts';

test('a full phone keeps nobody from a change, and it is known as long as the app runs', async () => {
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
