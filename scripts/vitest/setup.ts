import { afterEach, beforeEach, vi } from 'vitest';
import { WebSocket } from 'ws';

// Node's own WebSocket can't send headers.
vi.stubGlobal('WebSocket', WebSocket);

// Node shares locks between its worker threads: changes in one test file would block those in another one.
Object.defineProperty(navigator, 'locks', { value: undefined, configurable: true });

// Raises the default timeout for busy machines.
const { waitFor, waitUntil } = vi;
const withTimeout = <Options extends object>(options: number | Options = {} as Options) =>
  typeof options === 'number' ? options : { timeout: 30_000, ...options };
vi.waitFor = (callback, options) => waitFor(callback, withTimeout(options));
vi.waitUntil = (callback, options) => waitUntil(callback, withTimeout(options));

// Discards output after the end of a test: requests still running then fail with the sandbox, and Vitest would report an error.
let isTesting = false;
beforeEach(() => {
  isTesting = true;
});
afterEach(() => {
  isTesting = false;
});
for (const name of ['debug', 'error', 'info', 'log', 'warn'] as const) {
  const print = console[name];
  console[name] = (...values: unknown[]) => {
    if (isTesting) print(...values);
  };
}
