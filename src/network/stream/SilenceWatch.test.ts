import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SilenceWatch } from './SilenceWatch';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/**
 * Seconds after the connection has opened at which messages arrive, and whether the silence after the last one is reported. It is
 * if the server has responded to a ping before, or has sent messages for ten seconds without a pause. Pings are sent after two
 * seconds of silence. A message within five seconds counts as the response.
 */
test.each<[string, number[], boolean]>([
  ['sends a single message', [0.1], false],
  ['responds to a ping', [0.1, 3.5], true],
  // The message after 12 seconds is too late for a response, so the server seems to ignore pings. The next one is a coincidence.
  ['sends occasional messages, but no response', [0.1, 12, 14.5, 30], false],
  ['sends messages constantly', Array.from({ length: 12 }, (_, second) => second), true],
])('reports silence only if it is unusual for the server: one that %s', (_, messageTimes, isReported) => {
  // `sendPing` sends a ping, and returns whether the server should respond. `onUnusualSilence` reports the silence at once,
  // `onNoResponse` if the ping has no response.
  const owner = { sendPing: vi.fn(() => true), onUnusualSilence: vi.fn(), onNoResponse: vi.fn() };
  const watch = new SilenceWatch(owner);
  const start = Date.now();
  watch.start();
  for (const second of messageTimes) {
    vi.advanceTimersByTime(start + second * 1000 - Date.now());
    watch.onMessage();
  }
  expect(owner.onNoResponse).not.toHaveBeenCalled();
  vi.advanceTimersByTime(8000);
  expect([owner.onUnusualSilence, owner.onNoResponse].map(({ mock }) => mock.calls.length > 0)).toEqual([
    isReported,
    isReported,
  ]);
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
  const answerAfter = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    watch.onMessage();
  };
  watch.start();
  // Too late for a response to a ping, so this server seems not to respond to any.
  answerAfter(9);
  watch.start();
  // In time: on this connection, the server responds.
  answerAfter(3);
  vi.advanceTimersByTime(8000);
  expect(owner.onNoResponse).toHaveBeenCalled();
  watch.stop();
});
