/*
 * Checks the phone store through its effects on `keyValueStore`: when writing fails, when values
 * age, when they carry no day, and when the user secret can't be loaded. The tests share the
 * store's module state, so those that need a fresh session call `notifyUserChange` and then await
 * `open`.
 */
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { day, week } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { pendingChangeStore } from './pendingChangeStore';

// The version for phones, which stores values as they are. `AccountManager.test.tsx` tests the one for browsers.
vi.mock('./userCipher', () => import('./userCipher.ts'));

const storedKeys = () => keyValueStore.keys().filter((key) => key.startsWith('change/'));

test('keeps values in memory while the storage of the phone is full', async () => {
  const write = vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('Failed to set value');
  });
  await pendingChangeStore.set('order', 'sent');
  expect(pendingChangeStore.get('order')).toBe('sent');
  // Only `set` is mocked, not the removal. It also has to drop the copy in memory, which `get`
  // prefers to the stored value.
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
  // Six days on, the first day kept is one before the day of writing, so the value stays. Two days
  // later it is one after it, and the value goes.
  vi.setSystemTime(Date.now() + week - day);
  expect(await startAgain()).toBe('sent');
  vi.setSystemTime(Date.now() + 2 * day);
  expect(await startAgain()).toBeUndefined();
  expect(storedKeys()).toEqual([]);
  vi.useRealTimers();
});

test('reads requests that an older version of the app has stored on the phone', async () => {
  const requests = '[{"what":"wallet.convert", "id":"7"}]';
  // Has no day in front. Opening the session adds today's, and `get` strips it again, so the text
  // comes back unchanged.
  keyValueStore.set('change/convert/1', requests);
  notifyUserChange();
  await pendingChangeStore.open();
  expect(pendingChangeStore.get('convert/1')).toBe(requests);
});

test('tries again after the account could not be read', async () => {
  const getUserSecret = vi.fn(() => of<string | undefined>(undefined));
  // Fails only the first call. The store then drops its session, so that `set` loads the secret
  // again instead of awaiting the rejected promise.
  getUserSecret.mockReturnValueOnce(throwError(() => new Error('Failed to load')));
  setDependenciesForTests('http://127.0.0.1:9', { getUserSecret });
  notifyUserChange();
  await expect(pendingChangeStore.open()).rejects.toThrow('Failed to load');
  await pendingChangeStore.set('order', 'sent');
  expect(pendingChangeStore.get('order')).toBe('sent');
});
