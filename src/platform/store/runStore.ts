import { keyValueStore } from './keyValueStore';

/** Key-value store for the current run. Survives a reload. */
export const runStore: Pick<typeof keyValueStore, 'get' | 'set' | 'remove'> = keyValueStore;
