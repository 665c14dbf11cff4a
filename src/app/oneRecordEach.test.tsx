import { firstValueFrom, of } from 'rxjs';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import * as pages from '@/account/verification/pages/stepPages';
import { forgetPendingChanges } from '@/change/recovery/lostResponsesForTests';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { notifyUserChange } from '@/network/user/userChange';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { httpClient, HttpError } from '@/platform/connection/httpClient';
import { Passkey } from '@/platform/proof/passkeyModule';
import { signedIn } from '../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../sandbox/startSandbox';
import { clearCachedRecords, createOther, type RecordCase, recordCases } from './recordCasesForTests';

// Servers may ignore the ids that the app sends with its requests. After a lost response, the app must still find the created
// record.

// Trading permissions have their own tests.
vi.mock('@/bot/create/checks/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));

let sandbox: Sandbox;
const openSandbox = async () => {
  // Earn products don't accept changes around midnight.
  const startTime = Date.UTC(2026, 4, 6, 12);
  sandbox = await startSandbox({ startTime });
  syncServerTime(startTime);
  signInForTests(sandbox.origin, signedIn);
  // Sends spot orders without a confirmation.
  SetAppPreferences('spotTradeOrder', false);
  // The sandbox ignores the ids that the app sends.
  await sandbox.simulate('own-ids', { areKnown: false });
  await sandbox.simulate('verification', { steps: [['passkey']] });
};
beforeAll(openSandbox);
beforeEach(() => {
  clearCachedRecords();
  vi.spyOn(Passkey, 'isSupported').mockReturnValue(true);
  // Passes each verification without opening its page.
  vi.spyOn(pages, 'openStepPage').mockImplementation(({ requestParams }) =>
    requestParams.verify({ params: 'passkey' }),
  );
});
afterAll(() => sandbox.close());

const pathOf = async ({ path }: RecordCase) => (typeof path === 'string' ? path : await path());

test.each(Object.entries(recordCases))(
  '%s is created once and reported as accepted after a lost response',
  async (_, about) => {
    const { act, list } = about;
    const before = await list();
    await sandbox.simulate('faults', { path: await pathOf(about), kind: 'lostResponse', times: 1 });
    expect(await act()).toMatchObject({ status: 'accepted' });
    expect(await list()).toHaveLength(before.length + 1);
  },
);

/**
 * Disconnects after the next request to `path` has arrived. Then fakes the timer of RxJS delays, so that the search for the
 * outcome takes no time.
 */
const disconnectAfter = (path: string) => {
  const { request } = httpClient;
  const dead = new HttpError('ERR_NETWORK', 'The line is dead');
  let isDisconnected = false;
  const connection = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
    if (isDisconnected) throw dead;
    const reply = await request(options);
    if (options.method === 'GET' || !options.url.startsWith(sandbox.origin + path)) return reply;
    isDisconnected = true;
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    throw dead;
  });
  return {
    isDisconnected: () => isDisconnected,
    reconnect: () => {
      vi.useRealTimers();
      connection.mockRestore();
    },
  };
};

/** Simulates a new tab, or a restart of the app: only stored data remains. */
const simulateRestart = () => {
  sessionStorage.clear();
  notifyUserChange();
};

test.each(
  Object.entries(recordCases).flatMap(([name, about]) => [
    [name, 'another tab', about] as const,
    [name, 'the app that was closed meanwhile', about] as const,
  ]),
)('%s is not created twice from %s', async (_, place, about) => {
  const { act, list } = about;
  const isFirstTabOpen = place === 'another tab';
  // Keep records of earlier tests from being mistaken for this one.
  sandbox.clock.shift(minute);
  syncServerTime(sandbox.clock.now());
  const before = await list();
  const connection = disconnectAfter(await pathOf(about));
  const finished = vi.fn();
  const first = act().finally(finished);
  await vi.waitFor(() => expect(connection.isDisconnected() || finished.mock.calls.length > 0).toBe(true));
  // While the user continues in another tab, the first one searches for the record until it gives up.
  if (isFirstTabOpen)
    await vi.waitFor(async () => {
      await vi.advanceTimersByTimeAsync(5000);
      if (!finished.mock.calls.length) throw new Error('The first tab is still searching');
    });
  simulateRestart();
  connection.reconnect();
  // The search of the first tab has ended without a result. Closing the app stops it.
  expect(await first).toMatchObject({ status: isFirstTabOpen ? 'unknown' : 'stopped' });
  // `isEarlier`: the app has found the record of the first request, and sent nothing.
  expect(await act()).toMatchObject({ status: 'accepted', isEarlier: true });
  expect(await list()).toHaveLength(before.length + 1);
});

/** These changes are confirmed by a state, or by a query with the request id, not by a record that another device may own. */
const provenOtherwise = new Set(['the closing of a one-click position', 'a transfer on the chain']);
const requestIds = /[\da-f]{8}(-?[\da-f]{4}){3}-?[\da-f]{12}/gi;

test.each(Object.entries(recordCases).filter(([name]) => !provenOtherwise.has(name)))(
  '%s is not reported as accepted if the only record belongs to another device',
  async (_, about) => {
    // Records now contain the id of the request that created them.
    await sandbox.simulate('own-ids', { areKnown: true });
    sandbox.clock.shift(minute);
    syncServerTime(sandbox.clock.now());
    const lost = sandbox.origin + (await pathOf(about));
    const { request } = httpClient;
    let isResponseLost = false;
    const connection = vi.spyOn(httpClient, 'request').mockImplementation(async (options) => {
      const reply = await request(options);
      // Once the response to the change is lost, all records have the request ids of another device.
      if (isResponseLost) {
        const withOtherIds = JSON.stringify(reply.data).replaceAll(
          requestIds,
          (id) => `${id.slice(0, -4)}0000`,
        );
        return { ...reply, data: JSON.parse(withOtherIds) };
      }
      if (options.method === 'GET' || !options.url.startsWith(lost)) return reply;
      isResponseLost = true;
      // RxJS delays use this timer. Faked, the search for the outcome takes no time.
      vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
      throw new HttpError('ERR_NETWORK', 'The response is lost');
    });
    const report = vi.fn();
    void about.act().then(report);
    await vi.waitFor(async () => {
      if (isResponseLost) await vi.advanceTimersByTimeAsync(1000);
      expect(report).toHaveBeenCalledWith(expect.objectContaining({ status: 'unknown' }));
    });
    vi.useRealTimers();
    connection.mockRestore();
  },
);

/** More than the first page of any list. */
const manyRecords = 51;

test.each(Object.entries(createOther))(
  '%s is not created twice if many others have followed',
  async (name, create) => {
    const about = recordCases[name];
    if (!about || !create) throw new Error('There is no such case');
    // Earlier tests have spent the balance, and leave requests without a result.
    await sandbox.close();
    await openSandbox();
    forgetPendingChanges();
    sandbox.clock.shift(minute);
    syncServerTime(sandbox.clock.now());
    const connection = disconnectAfter(await pathOf(about));
    const first = about.act();
    await vi.waitFor(() => expect(connection.isDisconnected()).toBe(true));
    simulateRestart();
    connection.reconnect();
    await first;
    for (let i = 0; i < manyRecords; i += 1) await firstValueFrom(create());
    // The first request can't arrive any more, so a new one would be sent if its record weren't found.
    sandbox.clock.shift(11 * minute);
    syncServerTime(sandbox.clock.now());
    expect(await about.act()).toMatchObject({ status: 'accepted', isEarlier: true });
  },
);
