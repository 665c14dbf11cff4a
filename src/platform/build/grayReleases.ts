import { keyValueStore } from '@/platform/store/keyValueStore';

/**
 * Features that are rolled out gradually, and that testers turn on and off on the debug page. `app_ws_pre_init` loads the
 * favourites' prices at startup. Changes take effect at the next start.
 */
const names = ['app_ws_pre_init'];

export const grayReleases = {
  read: (): Record<string, { enabled: boolean }> =>
    Object.fromEntries(names.map((name) => [name, { enabled: keyValueStore.get(name) === 'true' }])),
  set: (name: string, isEnabled: boolean) => {
    if (names.includes(name)) keyValueStore.set(name, String(isEnabled));
  },
};
