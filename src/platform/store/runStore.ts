import { keyValueStore } from './keyValueStore';

/** Store for values that must survive a reload. On phones, they also survive a restart of the app: store an expiry with them. */
export const runStore: Pick<typeof keyValueStore, 'get' | 'set' | 'remove'> = keyValueStore;
