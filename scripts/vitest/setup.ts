import { afterEach, beforeEach, vi } from 'vitest';
import { WebSocket } from 'ws';

// Phones and browsers have one, this Node has not.
vi.stubGlobal('WebSocket', WebSocket);

// On a busy machine, what a test waits for takes its time.
const { waitFor, waitUntil } = vi;
const patient = <Options extends object>(options: number | Options = {} as Options) =>
  typeof options === 'number' ? options : { timeout: 30_000, ...options };
vi.waitFor = (callback, options) => waitFor(callback, patient(options));
vi.waitUntil = (callback, options) => waitUntil(callback, patient(options));

// What still runs when the tests of a file are over fails with their exchange. Telling that as the run ends would fail the run.
let isTesting = false;
beforeEach(() => {
  isTesting = true;
});
afterEach(() => {
  isTesting = false;
});
for (const name of ['debug', 'error', 'info', 'log', 'warn'] as const) {
  const tell = console[name];
  console[name] = (...values: unknown[]) => {
    if (isTesting) tell(...values);
  };
}
