import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => ({
  stored: new Map<string, string>(),
  keychain: new Map<string, string>(),
  isLocked: false,
}));
vi.mock('react-native', () => ({ Platform: { OS: 'ios' } }));
vi.mock('react-native-mmkv', () => ({
  createMMKV: () => ({
    getString: (key: string) => phone.stored.get(key),
    set: (key: string, text: string) => phone.stored.set(key, text),
    clearAll: () => phone.stored.clear(),
  }),
}));
vi.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getItem: (key: string) => {
    if (phone.isLocked) throw new Error('User interaction is not allowed');
    return phone.keychain.get(key) ?? null;
  },
  setItem: (key: string, text: string) => phone.keychain.set(key, text),
}));

const start = async () => {
  vi.resetModules();
  // The version for phones: without the extension, tests would load the one for browsers.
  return (await import('./keyValueStore.ts')).keyValueStore;
};

test("an iPhone keeps its data, and one restored from another's backup starts without it", async () => {
  const first = await start();
  first.set('device_id', 'A');
  expect((await start()).get('device_id')).toBe('A');

  // After a restart, the keychain can't be read until the iPhone is unlocked.
  phone.isLocked = true;
  expect((await start()).get('device_id')).toBe('A');
  phone.isLocked = false;

  // Backups include the store, but not the keychain. The store and the keychain of an iPhone contain the same id: if the keychain
  // lacks it, the store comes from another iPhone.
  phone.keychain.clear();
  const other = await start();
  expect(other.get('device_id')).toBeUndefined();
  other.set('device_id', 'B');
  expect((await start()).get('device_id')).toBe('B');
});
