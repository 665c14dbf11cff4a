import { createBrowserStore } from './browserStore';

/** Synchronous persistent key-value store. */
export const keyValueStore = createBrowserStore(() => globalThis.localStorage);
