import { expect, test, vi } from 'vitest';
import { day, week } from '@/network/clock/spans';
import { notifyUserChange } from '@/network/user/userChange';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { pendingChangeStore } from './pendingChangeStore';

const storedKeys = () => keyValueStore.keys().filter((key) => key.startsWith('change/'));

test('keeps values in memory while the storage of the phone is full', async () => {
  const write = vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('Failed to set value');
  });
  await pendingChangeStore.set('order', 'sent');
  expect(pendingChangeStore.get('order')).toBe('sent');
  await pendingChangeStore.set('order', undefined);
  expect(pendingChangeStore.get('order')).toBeUndefined();
  write.mockRestore();
  await pendingChangeStore.set('order', 'sent');
  expect(storedKeys()).toHaveLength(1);
});

test('removes values after a week, whoever has stored them', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  await pendingChangeStore.set('order', 'sent');
  const startAgain = async () => {
    // Also sign-ins remove old values.
    notifyUserChange();
    await pendingChangeStore.open();
    return pendingChangeStore.get('order');
  };
  vi.setSystemTime(Date.now() + week - day);
  expect(await startAgain()).toBe('sent');
  vi.setSystemTime(Date.now() + 2 * day);
  expect(await startAgain()).toBeUndefined();
  expect(storedKeys()).toEqual([]);
  vi.useRealTimers();
});
