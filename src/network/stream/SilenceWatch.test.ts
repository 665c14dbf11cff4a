import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SilenceWatch } from './SilenceWatch';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

// Seconds between two messages. The app sends a ping after at most three seconds of silence, and expects the response within five.
const noPause = 1;
const pauseWithResponse = 4;
const pauseWithoutResponse = 12;

test.each<[string, number[], boolean]>([
  ['has sent a single message', [], false],
  ['has responded to a ping', [pauseWithResponse], true],
  [
    'has ignored pings, although one message happened to arrive soon after a ping',
    [pauseWithoutResponse, pauseWithResponse, pauseWithoutResponse],
    false,
  ],
  ['has sent messages for more than ten seconds without a pause', Array(11).fill(noPause), true],
])('reports silence only if it is unusual for the server: one that %s', (_, pauses, isReported) => {
  const owner = { sendPing: () => true, onUnusualSilence: vi.fn(), onNoResponse: vi.fn() };
  const watch = new SilenceWatch(owner);
  const receiveMessageAfter = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    watch.onMessage();
  };
  watch.start();
  receiveMessageAfter(0.1);
  for (const pause of pauses) receiveMessageAfter(pause);
  expect(owner.onNoResponse).not.toHaveBeenCalled();

  // Long enough for a ping and the timeout of its response.
  vi.advanceTimersByTime(8000);
  expect(owner.onUnusualSilence.mock.calls.length > 0).toBe(isReported);
  expect(owner.onNoResponse.mock.calls.length > 0).toBe(isReported);
  watch.stop();
});

test('reports a minute of silence even if the server has never responded to a ping', () => {
  const owner = { sendPing: () => true, onUnusualSilence: vi.fn(), onNoResponse: vi.fn() };
  const watch = new SilenceWatch(owner);
  watch.start();
  vi.advanceTimersByTime(65_000);
  expect(owner.onNoResponse).toHaveBeenCalled();
  watch.stop();
});

test('a slow response does not affect the next connection', () => {
  const owner = { sendPing: () => true, onUnusualSilence: vi.fn(), onNoResponse: vi.fn() };
  const watch = new SilenceWatch(owner);
  const receiveMessageAfter = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    watch.onMessage();
  };
  watch.start();
  // Too late for a response to a ping, so this server seems not to respond to any.
  receiveMessageAfter(9);
  watch.start();
  // In time: on this connection, the server responds.
  receiveMessageAfter(3);
  vi.advanceTimersByTime(8000);
  expect(owner.onNoResponse).toHaveBeenCalled();
  watch.stop();
});
