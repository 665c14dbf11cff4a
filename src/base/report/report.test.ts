/*
 * Sends events, errors and traces through the reporting tools, and checks what a sandbox server
 * has received. Reports first wait in a collector; `arrived` sends them at once, polls the
 * server's list of entries and returns the new ones. The server and the counter `seen` are shared
 * by the tests, so these must run in order, and each has to await the exact number of entries that
 * it causes. The last test replaces `fetch`, and checks the delays of the collector instead.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { minute } from '@/network/clock/spans';
import { Log } from '@/network/log/Log';
import { putLongString } from '@/network/report/analytics';
import { Appsflyer } from '@/network/report/Appsflyer';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { collect, sendReports } from '@/network/report/collector';
import { customReport, sentryOnlineLogger } from '@/network/report/crashReport';
import { PerfReportTool } from '@/network/report/PerfReportTool';
import { getJsonConfig, initFirebaseRemoteConfig } from '@/network/report/remoteConfig';
import { Report } from '@/network/report/Report';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { DataReportTool } from './DataReportTool';
import { PerfReportKey } from './PerfReportKey';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
beforeEach(() => {
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  // Holds back delayed reports until a test asks for them.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
});
afterAll(() => sandbox.close());

const { enumFirebase, enumAppsflyer, enumMixpanel } = DATA_REPORT_CHANNEL;

/** Number of entries that earlier calls have returned. */
let seen = 0;
/** Sends pending reports at once, and returns the new entries of the server when there are `count`. */
const arrived = async (count: number): Promise<object[]> => {
  void sendReports();
  // The server answers in real time, so waiting can't rely on the stopped clock. `beforeEach`
  // stops it again for the next test.
  vi.useRealTimers();
  return vi.waitFor(async () => {
    const entries: object[] = await (await fetch(`${sandbox.origin}/reportHost/entries`)).json();
    // Throws, and is tried again, until the total fits: with 3 entries seen and a `count` of 1, it
    // must be exactly 4.
    expect(entries).toHaveLength(seen + count);
    // Set after the check has passed, so that a repeated attempt still compares with the old
    // total.
    seen = entries.length;
    // `count` must be at least 1, as `slice(-0)` would return the whole list.
    return entries.slice(-count);
  });
};

test('sends an event to its channels', async () => {
  // By default, events only go to Firebase.
  DataReportTool.reportEvent('click');
  // Makes two entries, one per channel. With one for "click" and none for "nowhere", 3 arrive.
  DataReportTool.reportEvent('deposit', [enumFirebase, enumAppsflyer], { coin: 'BTC' });
  // This service isn't supported, so nothing is sent.
  DataReportTool.reportEvent('nowhere', [enumMixpanel]);
  // Entries for Firebase are of the kind "event", those for Appsflyer "attribution".
  expect(await arrived(3)).toMatchObject([
    { kind: 'event', name: 'click' },
    { kind: 'event', name: 'deposit', data: { coin: 'BTC' } },
    { kind: 'attribution', name: 'deposit' },
  ]);
});

// Balances are reported by a fixed value for each range, not exactly. 1500 also stands for negative and unknown ones.
test.each([
  [10, 0.03],
  [10.01, 0.3],
  [50_000, 300],
  [50_001, 1500],
  [-1, 1500],
  [Number.NaN, 1500],
])('reports a balance of %d USD as %d', async (total, value) => {
  // Upper limits belong to their range: 10 gives 0.03, but 10.01 gives 0.3.
  DataReportTool.reportUserBalance('user', total);
  expect(await arrived(1)).toMatchObject([{ data: { value, currency: 'USD' } }]);
});

test('masks secrets, and accepts circular references', async () => {
  const extras: Record<string, unknown> = {
    headers: { Authorization: 'Bearer SECRET' },
    url: 'wss://x?tk=SECRET',
  };
  extras.cause = new Error('no connection');
  // `JSON.stringify` throws on such a cycle, so it must be broken before sending.
  extras.self = extras;
  customReport({ err: new Error('getCoins: token=SECRET'), name: 'getCoins', extras });
  sentryOnlineLogger.error('bind error', { error: { access_token: 'SECRET' } });
  const text = JSON.stringify(await arrived(2));
  // Without this, an empty report would also pass the next check.
  expect(text).toContain('getCoins');
  expect(text).not.toContain('SECRET');
});

test('assigns the arguments of a predefined event to its fields', async () => {
  DataReportTool.reportShareCopyBot('copy', '7', 'grid');
  expect(await arrived(1)).toMatchObject([
    { name: 'share_copy_bot', data: { action: 'copy', order_id: '7', bot_type: 'grid' } },
  ]);
});

test('keeps a value that occurs twice', async () => {
  // The same object in two fields is no cycle, so the second one must not be dropped like one.
  const pair = { base: 'BTC' };
  DataReportTool.report('swap', { from: pair, to: pair });
  expect(await arrived(1)).toMatchObject([{ data: { from: pair, to: pair } }]);
});

test('runs one trace per name, and reports its status', async () => {
  const key = PerfReportKey.HOME_BANNER_LOADING;
  PerfReportTool.startTrace(key);
  // Ignored except for a line in the log, as the trace is still running.
  PerfReportTool.startTrace(key);
  PerfReportTool.stopTrace(key, 'done');
  // Adds no entry, as the trace has ended. The status stays "done".
  PerfReportTool.stopTrace(key);
  Report.perfReport({ type: 'page', points: [{ name: 'drawn', elapsedTime: 5 }] });
  expect(await arrived(2)).toMatchObject([
    { kind: 'trace', name: key, data: { status: 'done', duration: expect.any(Number) } },
    { kind: 'span', name: 'page', data: { op: 'Perf', drawn: 5 } },
  ]);
  expect(Log.lines().at(-1)).toMatchObject({ tag: 'PerfReportTool:startTrace:trace already exists' });
});

test('splits long texts, and stores the source of the installation', async () => {
  const params: Record<string, unknown> = {};
  putLongString(params, 'url', 'a'.repeat(150));
  // 150 characters make a piece of 100 under the original key, and the remaining 50 under a
  // numbered one.
  expect(params).toEqual({ url: 'a'.repeat(100), url_1: 'a'.repeat(50) });
  expect(DataReportTool.initUserProperties()).toMatchObject({ media_source: null, env: 'production' });
  await Appsflyer.initAppsflyer({});
  expect(DataReportTool.initUserProperties()).toMatchObject({ media_source: 'organic' });
});

test('remote switches are undefined until they have loaded', async () => {
  // Must run before anything loads the configuration. Callers can tell "not loaded" from an empty
  // list.
  expect(getJsonConfig('hide_info_referrals')).toBeUndefined();
  await initFirebaseRemoteConfig();
  expect(getJsonConfig('hide_info_referrals')).toEqual([]);
});

test('collects events for a minute, sends errors earlier, and sends measured requests with the next report', async () => {
  const send = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response());
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  const measure = () => Report.perfReport({ type: 'page', points: [] });
  // Ends the delay of earlier reports.
  void sendReports();
  send.mockClear();
  collect({ kind: 'trace', name: 'http', data: {} });
  // A measured request doesn't start the delay by itself, however long it waits.
  vi.advanceTimersByTime(10 * minute);
  expect(send).not.toHaveBeenCalled();
  measure();
  vi.advanceTimersByTime(minute - 1);
  expect(send).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(send).toHaveBeenCalledOnce();
  measure();
  customReport({ err: new Error('failed'), name: 'getCoins' });
  // The error doesn't wait for the full minute.
  vi.advanceTimersByTime(3000);
  expect(send).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(minute);
  // The second measurement has gone out with the error, so its own minute ends without another
  // request.
  expect(send).toHaveBeenCalledTimes(2);
  vi.useRealTimers();
  send.mockRestore();
});
