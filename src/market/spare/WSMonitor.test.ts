/*
 * Checks the statistics, reports and logs of a stream monitor on a fake clock. `useDevice` sets
 * the platform before a monitor is created, `pushAfter` feeds it messages at chosen intervals, and
 * an app state event stands for hiding the page. The dependency holder and `log` are shared by the
 * tests, so calls to `log` are cleared before each one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppState, getTradeDependencyInstance } from '@/network/dependency/holder';
import { ReportDest } from '@/network/dependency/reportMeasurement';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { WSMonitor } from './WSMonitor';

const holder = getTradeDependencyInstance();
const log = vi.fn();
const useDevice = (os: string) => {
  // Provides the default hosts, of which only the platform changes.
  setDependenciesForTests('http://127.0.0.1', { log });
  // Read before the second call replaces the getter, so the new one can return these hosts without
  // calling itself.
  const hosts = holder.getRunTimeHost();
  setDependenciesForTests('http://127.0.0.1', {
    log,
    getRunTimeHost: () => ({ ...hosts, commonParam: { os } }),
  });
};
beforeEach(() => {
  vi.useFakeTimers();
  log.mockClear();
});
afterEach(() => vi.useRealTimers());

/**
 * Each gap is the time in milliseconds before a push. The await lets queued microtasks run before
 * the next gap.
 */
const pushAfter = async (monitor: WSMonitor, ...gaps: number[]) => {
  for (const gap of gaps) {
    vi.advanceTimersByTime(gap);
    monitor.onPush({ price: 1 });
    await Promise.resolve();
  }
};

test('does nothing on phones', async () => {
  useDevice('android');
  const report = vi.spyOn(holder, 'report');
  const monitor = new WSMonitor({ name: 'ticker' });
  await pushAfter(monitor, 100, 100);
  holder.appState.next(AppState.backToBackground);
  // No timer may be left running either, not just no report sent.
  expect(vi.getTimerCount()).toBe(0);
  expect(monitor.pushCount).toBe(0);
  expect(report).not.toHaveBeenCalled();
  expect(log).not.toHaveBeenCalled();
});

test('reports statistics when the page is hidden', async () => {
  useDevice('web');
  const report = vi.spyOn(holder, 'report').mockReturnValue();
  const monitor = new WSMonitor({
    name: 'ticker',
    // All pushes have the same content. The first has nothing to compare with, so five pushes
    // count as four unchanged ones.
    isEqual: (a, b) => JSON.stringify(a) === JSON.stringify(b),
    tags: [{ key: 'page', value: 'market' }],
  });
  // The first gap is the time to the first data, and isn't part of the average interval.
  await pushAfter(monitor, 50, 100, 100, 100, 6000);
  vi.advanceTimersByTime(200);
  expect(monitor.getStats()).toMatchObject({
    // (100 + 100 + 100 + 6000 + 200) ÷ 5, with the time since the last push.
    avgWSInterval: 1300,
    p90WSInterval: 6000,
    maxWSInterval: 6000,
    timeToFirstData: 50,
    unchangedPushCount: 4,
  });
  holder.appState.next(AppState.backToBackground);
  // Without a call, the empty array makes the check of the name fail, instead of the
  // destructuring.
  const [name, stats, options] = report.mock.lastCall ?? [];
  expect(name).toBe('tickerStats');
  // Same as `maxWSInterval`: the two are only measured differently after a gap of over a minute, see `prePushIntervals`.
  expect(stats).toMatchObject({ maxPushInterval: 6000 });
  expect(options).toMatchObject({ dest: ReportDest.SENTRY, op: 'WSStats' });
  expect(options?.tags).toEqual([
    { key: 'page', value: 'market' },
    { key: 'visibleChange', value: 'true' },
    { key: 'trigger', value: 'visibility' },
  ]);
  // The report starts a new period: the five pushes are no longer counted.
  expect(monitor.pushCount).toBe(0);
});

test('counts a stream without data as a timeout, and logs when it stops', async () => {
  useDevice('web');
  const monitor = new WSMonitor({ name: 'ticker' });
  // More than five seconds without data count as a timeout.
  vi.advanceTimersByTime(6000);
  expect(monitor.getStats()).toMatchObject({ timeoutCount: 1, maxPushInterval: 6000, maxWSInterval: 6000 });
  // The first message arrives without delay. From here on, silence can be logged.
  await pushAfter(monitor, 0);
  vi.advanceTimersByTime(9000);
  // The silence before the first message isn't logged.
  expect(log.mock.calls.map(([, , text]) => text)).toEqual([
    expect.stringMatching(/^ws ticker push time out \d+ms$/),
  ]);
});
