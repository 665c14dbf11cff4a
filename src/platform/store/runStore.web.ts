import { createBrowserStore } from './browserStore';

/** Key-value store of this browser tab. Survives a reload. */
export const runStore = createBrowserStore(() => globalThis.sessionStorage);
