import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { SilenceWatch } from './SilenceWatch';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** When the server speaks, in seconds since the connection stood, and whether its silence after that is missed. */
test.each<[string, number[], boolean]>([
  ['has told something once', [0.1], false],
  ['has answered the question', [0.1, 3.5], true],
  ['tells something now and then, and no answer', [0.1, 12, 14.5, 30], false],
  ['has spoken all the time', Array.from({ length: 12 }, (_, second) => second), true],
])('a server that %s', (_, spoken, isMissed) => {
  const owner = { ask: vi.fn(() => true), onQuiet: vi.fn(), onSilence: vi.fn() };
  const watch = new SilenceWatch(owner);
  const start = Date.now();
  watch.start();
  for (const second of spoken) {
    vi.advanceTimersByTime(start + second * 1000 - Date.now());
    watch.onMessage();
  }
  expect(owner.onSilence).not.toHaveBeenCalled();
  vi.advanceTimersByTime(8000);
  expect([owner.onQuiet, owner.onSilence].map(({ mock }) => mock.calls.length > 0)).toEqual([
    isMissed,
    isMissed,
  ]);
  watch.stop();
});

test('a line that is quiet for a minute is opened anew, whatever its server does', () => {
  const owner = { ask: () => true, onQuiet: vi.fn(), onSilence: vi.fn() };
  const watch = new SilenceWatch(owner);
  watch.start();
  vi.advanceTimersByTime(65_000);
  expect(owner.onSilence).toHaveBeenCalled();
  watch.stop();
});

test('one slow answer says nothing of the next connection', () => {
  const owner = { ask: () => true, onQuiet: vi.fn(), onSilence: vi.fn() };
  const watch = new SilenceWatch(owner);
  const answerAfter = (seconds: number) => {
    vi.advanceTimersByTime(seconds * 1000);
    watch.onMessage();
  };
  watch.start();
  answerAfter(9);
  watch.start();
  answerAfter(3);
  vi.advanceTimersByTime(8000);
  expect(owner.onSilence).toHaveBeenCalled();
  watch.stop();
});
