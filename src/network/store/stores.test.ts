import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { keyValueStore } from '@/platform/store/keyValueStore';
import { LocalStorage } from './LocalStorage';
import { LocalStorageKeys, LocalStorageTool } from './LocalStorageTool';
import { RuntimeStateManager, State } from './RuntimeStateManager';
import { StateStorage } from './StateStorage';
import { StorageUtils } from './StorageUtils';

test('the synchronous store keeps its kinds of value, and takes damage for nothing', () => {
  StorageUtils.setObject('pairs', ['BTC/USDT']);
  StorageUtils.setBoolean('flag', false);
  StorageUtils.setString('text', '');
  keyValueStore.set('damaged', '{"a":');
  expect(StorageUtils.getObject('pairs')).toEqual(['BTC/USDT']);
  expect(StorageUtils.getBoolean('flag')).toBe(false);
  expect(StorageUtils.getBoolean('none')).toBeUndefined();
  expect([StorageUtils.getObject('text'), StorageUtils.getObject('damaged')]).toEqual([undefined, undefined]);
  expect(StorageUtils.getAllKeys()).toContain('pairs');
});

test('changes are told once they can be read, and a full store breaks nothing', () => {
  const seen = vi.fn((key: string) => StorageUtils.getString(key));
  const listening = StorageUtils.addEventListener(seen);
  StorageUtils.setString('a', '1');
  StorageUtils.remove('a');
  vi.spyOn(keyValueStore, 'set').mockImplementation(() => {
    throw new Error('full');
  });
  StorageUtils.setString('a', '2');
  LocalStorage.set('a', '2');
  listening.remove();
  expect(seen.mock.results.map(({ value }) => value)).toEqual(['1', undefined]);
});

test('texts and objects of the asynchronous store share their keys, apart from the other store', async () => {
  LocalStorage.set('x', JSON.stringify({ value: 3 }));
  expect(await firstValueFrom(LocalStorage.getObject('x'))).toEqual({ value: 3 });
  expect(StorageUtils.getString('x')).toBeUndefined();
  LocalStorage.removeItem('x');
  expect(await firstValueFrom(LocalStorage.getItem('x'))).toBeNull();
  expect(await firstValueFrom(LocalStorage.get('x', 'none'))).toBe('none');
  LocalStorage.setExchangePair({ base: 'BTC', quote: 'USDT' });
  expect(await firstValueFrom(LocalStorage.getExchangePair())).toEqual({ base: 'BTC', quote: 'USDT' });
  const flag = LocalStorageTool.get(LocalStorageKeys.SR_MULTI_MANUAL_REBALANCE_ENABLE, 'false');
  expect(await firstValueFrom(flag)).toBe('false');
});

test('a listener that subscribed twice and left once still hears', () => {
  const listener = vi.fn();
  const leave = StateStorage.subscribe('k', listener);
  StateStorage.subscribe('k', listener);
  leave();
  StateStorage.setValue('k', 1);
  expect(listener.mock.calls).toEqual([[1]]);
});

test('runtime states keep their first place', () => {
  const { shared } = RuntimeStateManager;
  shared.put('account_token', State.ING);
  shared.put('pushToken', State.FAILED, 'refused');
  shared.put('account_token', State.DONE);
  expect(shared.getStateList()).toMatchObject([
    { name: 'account_token', state: State.DONE },
    { name: 'pushToken', state: State.FAILED, message: 'refused' },
  ]);
});
