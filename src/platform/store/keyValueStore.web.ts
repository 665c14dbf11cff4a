import { createBrowserStore } from './browserStore';

/** Synchronous persistent key-value store. */
export const keyValueStore = {
  ...createBrowserStore(() => globalThis.localStorage),
  /** Calls the listener with the key that another browser tab has changed. */
  onChangeElsewhere: (listener: (key: string) => void) => {
    globalThis.addEventListener?.('storage', ({ key }) => key && listener(key));
  },
};
