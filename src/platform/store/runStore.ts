import { keyValueStore } from './keyValueStore';

/** Texts that belong to this run of the app, and outlive a reload of it. */
export const runStore: Pick<typeof keyValueStore, 'get' | 'set' | 'remove'> = keyValueStore;
