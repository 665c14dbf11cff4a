import { keyValueStore } from '@/platform/store/keyValueStore';

/** What is given to some users first. Each switch is kept under its own name and counts from the next start. */
const names = ['app_ws_pre_init'];

export const grayReleases = {
  read: (): Record<string, { enabled: boolean }> =>
    Object.fromEntries(names.map((name) => [name, { enabled: keyValueStore.get(name) === 'true' }])),
  set: (name: string, isEnabled: boolean) => {
    if (names.includes(name)) keyValueStore.set(name, String(isEnabled));
  },
};
