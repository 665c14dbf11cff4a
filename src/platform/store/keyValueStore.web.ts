import { createBrowserStore } from './browserStore';

/** Texts by key that outlive the app. Reads and writes are done at once. */
export const keyValueStore = createBrowserStore(() => globalThis.localStorage);
