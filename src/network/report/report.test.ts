/*
 * Checks reports from the call in the app to their arrival at a sandbox server. The tests call the
 * public tools, the reports pass through the real collector, and `arrived` reads them back from
 * the server. The server's list grows throughout the file, so `seen` carries the count from one
 * test to the next, and each test has to fetch all reports that it causes.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Log } from '@/network/log/Log';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { putLongString } from './analytics';
import { Appsflyer } from './Appsflyer';
import { DATA_REPORT_CHANNEL } from './channels';
import { customReport, sentryOnlineLogger } from './crashReport';
import { DataReportTool } from './DataReportTool';
import { PerfReportKey, PerfReportTool } from './PerfReportTool';
import { getJsonConfig, initFirebaseRemoteConfig } from './remoteConfig';
import { Report } from './Report';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
beforeEach(() => {
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  vi.useFakeTimers({ toFake: ['setTimeout'] });
});
afterAll(() => sandbox.close());

const { enumFirebase, enumAppsflyer, enumMixpanel } = DATA_REPORT_CHANNEL;

/** What has reached the servers since the last look. */
let seen = 0;
/**
 * Compares the exact total, so a surplus report fails like a lost one. With 3 seen and 1 expected,
 * the list must have 4 entries, of which the last is returned. The failing check makes `waitFor`
 * ask again, and `seen` only moves on after it has passed.
 */
const arrived = async (count: number): Promise<object[]> => {
  vi.advanceTimersByTime(3000);
  vi.useRealTimers();
  return vi.waitFor(async () => {
    const entries: object[] = await (await fetch(`${sandbox.origin}/reportHost/entries`)).json();
    expect(entries).toHaveLength(seen + count);
    seen = entries.length;
    return entries.slice(-count);
  });
};

// The three calls lead to one, two and no reports, as Mixpanel isn't connected.
test('an event goes to the channels that it is addressed to', async () => {
  DataReportTool.reportEvent('click');
  DataReportTool.reportEvent('deposit', [enumFirebase, enumAppsflyer], { coin: 'BTC' });
  DataReportTool.reportEvent('nowhere', [enumMixpanel]);
  expect(await arrived(3)).toMatchObject([
    { kind: 'event', name: 'click' },
    { kind: 'event', name: 'deposit', data: { coin: 'BTC' } },
    { kind: 'attribution', name: 'deposit' },
  ]);
});

// Upper limits are inclusive: 10 still belongs to the lower value, 10.01 no longer does. Negative
// balances and `NaN` get the same value as the highest balance in the table.
test.each([
  [10, 0.03],
  [10.01, 0.3],
  [50_000, 300],
  [50_001, 1500],
  [-1, 1500],
  [Number.NaN, 1500],
])('a balance of %d USD counts as %d', async (total, value) => {
  DataReportTool.reportUserBalance('user', total);
  expect(await arrived(1)).toMatchObject([{ data: { value, currency: 'USD' } }]);
});

test('no secret leaves the phone in a report, and a circle in the data breaks nothing', async () => {
  const extras: Record<string, unknown> = {
    headers: { Authorization: 'Bearer SECRET' },
    url: 'wss://x?tk=SECRET',
  };
  // Without the check for ancestors in `textOf`, `JSON.stringify` would throw here, and the whole
  // batch would be lost silently.
  extras.self = extras;
  customReport({ err: new Error('getCoins: token=SECRET'), name: 'getCoins', extras });
  sentryOnlineLogger.error('bind error', { error: { access_token: 'SECRET' } });
  const text = JSON.stringify(await arrived(2));
  // Proves that the text has content, as an empty one would contain no secret either.
  expect(text).toContain('getCoins');
  expect(text).not.toContain('SECRET');
});

test('the steps to a dual investment tell their values by name', async () => {
  DataReportTool.reportTakeProfitConfirmWarningShow(1, 2, 3, 4, 5, 6, 7, true, 'price');
  expect(await arrived(1)).toMatchObject([
    {
      name: 'gcovered_gain_confirm_warning_appear',
      data: { target_price: 1, chosen_apy: 7, reinvestment: true, warning_type: 'price' },
    },
  ]);
});

test('what appears twice is told twice', async () => {
  // The same object stands in two sibling members. `textOf` drops `from` from its ancestors before
  // it looks at `to`, so this isn't mistaken for a circle.
  const pair = { base: 'BTC' };
  DataReportTool.report('swap', { from: pair, to: pair });
  expect(await arrived(1)).toMatchObject([{ data: { from: pair, to: pair } }]);
});

test('one trace of a name runs at a time, and tells how it ended', async () => {
  const key = PerfReportKey.HOME_BANNER_LOADING;
  PerfReportTool.startTrace(key);
  PerfReportTool.startTrace(key);
  // Ends the only running trace. The second stop reports nothing, which the count of two below
  // confirms: one trace and one span.
  PerfReportTool.stopTrace(key, 'done');
  PerfReportTool.stopTrace(key);
  Report.perfReport({ type: 'page', points: [{ name: 'drawn', elapsedTime: 5 }] });
  expect(await arrived(2)).toMatchObject([
    { kind: 'trace', name: key, data: { status: 'done', duration: expect.any(Number) } },
    { kind: 'span', name: 'page', data: { op: 'Perf', drawn: 5 } },
  ]);
  expect(Log.lines().at(-1)).toMatchObject({ tag: 'PerfReportTool:startTrace:trace already exists' });
});

test('a long text is kept in pieces, and the source of the install is remembered', async () => {
  const params: Record<string, unknown> = {};
  // The loop cuts at 0 and 100, and ends at index 2, since 200 exceeds the length of 150.
  putLongString(params, 'url', 'a'.repeat(150));
  expect(params).toEqual({ url: 'a'.repeat(100), url_1: 'a'.repeat(50) });
  expect(DataReportTool.initUserProperties()).toMatchObject({ media_source: null, env: 'production' });
  await Appsflyer.initAppsflyer({});
  expect(DataReportTool.initUserProperties()).toMatchObject({ media_source: 'organic' });
});

test('remote switches are absent until they have been fetched', async () => {
  expect(getJsonConfig('hide_info_referrals')).toBeUndefined();
  await initFirebaseRemoteConfig();
  expect(getJsonConfig('hide_info_referrals')).toEqual([]);
});
