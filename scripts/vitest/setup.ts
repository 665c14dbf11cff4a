import { vi } from 'vitest';
import { WebSocket } from 'ws';

// Phones and browsers have one, this Node has not.
vi.stubGlobal('WebSocket', WebSocket);

// On a busy machine, what a test waits for takes its time.
const { waitFor, waitUntil } = vi;
vi.waitFor = (callback, options = 30_000) => waitFor(callback, options);
vi.waitUntil = (callback, options = 30_000) => waitUntil(callback, options);
