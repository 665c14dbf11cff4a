import { expect, test, vi } from 'vitest';

const keychain = vi.hoisted(() => new Map<string, string>());
vi.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY: 1,
  getItemAsync: async (key: string) => keychain.get(key) ?? null,
  setItemAsync: async (key: string, text: string) => void keychain.set(key, text),
  deleteItemAsync: async (key: string) => void keychain.delete(key),
}));

/** Starts the app on an iPhone. The import needs its extension, as tests otherwise load `secureStore.web.ts`. */
const start = async () => {
  vi.resetModules();
  const { Platform } = await import('react-native');
  vi.spyOn(Platform, 'OS', 'get').mockReturnValue('ios');
  const { secureStore } = await import('./secureStore.ts');
  return secureStore;
};

test('stored tokens survive an update of the app, but not a reinstallation', async () => {
  // The app's own data, which a reinstallation removes, unlike the keychain. Without `device_id`, the installation is new.
  const store = new Map([['device_id', 'known']]);
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => store.get(key) ?? null,
    setItem: (key: string, text: string) => store.set(key, text),
    removeItem: (key: string) => store.delete(key),
  });
  keychain.set('KEY_ACCOUNT_TOKEN', 'of the last user');
  expect(await (await start()).get('KEY_ACCOUNT_TOKEN')).toBe('of the last user');

  store.clear();
  const secureStore = await start();
  expect(await secureStore.get('KEY_ACCOUNT_TOKEN')).toBeUndefined();
  await secureStore.set('KEY_ACCOUNT_TOKEN', 'of the next one');
  expect(await (await start()).get('KEY_ACCOUNT_TOKEN')).toBe('of the next one');
  vi.unstubAllGlobals();
});
