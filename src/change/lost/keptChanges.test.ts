/*
 * Lets writing to the store throw and checks that `set` still resolves and `get` follows it, then
 * that writing works again.
 */
import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
// As on phones.
import { keptChanges } from './keptChanges.ts';

test('a full phone keeps nobody from a change, and it is known as long as the app runs', async () => {
  const write = vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('Failed to set value');
  });
  await keptChanges.set('change/order', 'sent');
  expect(keptChanges.get('change/order')).toBe('sent');
  await keptChanges.set('change/order', undefined);
  expect(keptChanges.get('change/order')).toBeUndefined();
  write.mockRestore();
  // Read from the store itself, as `keptChanges.get` would answer even without a write.
  await keptChanges.set('change/order', 'sent');
  expect(keyValueStore.get('change/order')).toBe('sent');
});
