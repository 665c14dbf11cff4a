import { createBrowserStore } from './browserStore';

/** Texts that belong to this tab alone, and outlive a reload of it. */
export const runStore = createBrowserStore(() => globalThis.sessionStorage);
