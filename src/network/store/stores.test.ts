/*
 * Exercises the stores directly, without hooks. `StorageUtils` and `observableStore` both write to
 * `keyValueStore`, while `StateStorage` and `RuntimeStateManager` hold their entries in memory.
 * All of them are shared objects, so the tests use different keys to stay independent.
 */
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { observableStore } from './observableStore';
import { RuntimeStateManager, State } from './RuntimeStateManager';
import { StateStorage } from './StateStorage';
import { StorageUtils } from './StorageUtils';

test('returns stored values by type, and undefined for invalid ones', () => {
  StorageUtils.setObject('pairs', ['BTC/USDT']);
  StorageUtils.setBoolean('flag', false);
  StorageUtils.setString('text', '');
  keyValueStore.set('damaged', '{"a":');
  expect(StorageUtils.getObject('pairs')).toEqual(['BTC/USDT']);
  expect(StorageUtils.getBoolean('flag')).toBe(false);
  // A missing flag stays distinct from a stored `false`, so callers can apply their own default.
  expect(StorageUtils.getBoolean('none')).toBeUndefined();
  expect([StorageUtils.getObject('text'), StorageUtils.getObject('damaged')]).toEqual([undefined, undefined]);
  expect(StorageUtils.getAllKeys()).toContain('pairs');
});

test('notifies listeners after a change, and ignores a full storage', () => {
  // Reads the storage during the call, so the recorded results also prove that listeners run after
  // the write, not before it.
  const seen = vi.fn((key: string) => StorageUtils.getString(key));
  const listening = StorageUtils.addEventListener(seen);
  StorageUtils.setString('a', '1');
  StorageUtils.remove('a');
  // From here on each write throws. `change` then returns before it reaches its listeners.
  vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('full');
  });
  StorageUtils.setString('a', '2');
  observableStore.set('a', '2');
  listening.remove();
  // One call for the stored value and one for its removal, but none for the changes that failed.
  expect(seen.mock.results.map(({ value }) => value)).toEqual(['1', undefined]);
});

test('the observable store has its own keys, which texts and objects share', async () => {
  observableStore.set('x', JSON.stringify({ value: 3 }));
  expect(await firstValueFrom(observableStore.getObject('x'))).toEqual({ value: 3 });
  // `observableStore` saves this entry as "local/x", so the plain key finds nothing.
  expect(StorageUtils.getString('x')).toBeUndefined();
  observableStore.removeItem('x');
  expect(await firstValueFrom(observableStore.getItem('x'))).toBeNull();
  expect(await firstValueFrom(observableStore.get('x', 'none'))).toBe('none');
});

test('a listener that is registered twice stays registered after one removal', () => {
  const listener = vi.fn();
  const leave = StateStorage.subscribe('k', listener);
  StateStorage.subscribe('k', listener);
  // The list holds the same function twice, and `leave` takes out one entry. The other still
  // receives the 1, exactly once.
  leave();
  StateStorage.setValue('k', 1);
  expect(listener.mock.calls).toEqual([[1]]);
});

test('lists the states of services in the order of their first entry', () => {
  const { shared } = RuntimeStateManager;
  shared.put('account_token', State.ING);
  shared.put('pushToken', State.FAILED, 'rejected');
  // Setting an existing key of a `Map` keeps its position, so this service stays first although it
  // was updated last.
  shared.put('account_token', State.DONE);
  expect(shared.getStateList()).toMatchObject([
    { name: 'account_token', state: State.DONE },
    { name: 'pushToken', state: State.FAILED, message: 'rejected' },
  ]);
});
