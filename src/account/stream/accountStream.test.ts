/*
 * Runs the account stream against a local sandbox server, which places orders, closes sockets and
 * drops connections on demand. Orders sent over HTTP come back as messages on the stream, so most
 * steps poll with `vi.waitFor`. The last test replaces `connect` with subjects, to control the
 * exact order of messages on the two connections. The stream and its connected flag are module
 * state, so each test has to unsubscribe before the next one starts.
 */
import { finalize, Subject } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { demoAuthHeaders } from '../../../sandbox/contracts/demoAuthHeaders';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { accountStream$, isStreamConnected, missedUpdates$ } from './accountStream';
import * as connections from './connect';

let sandbox: Sandbox;
// A new sandbox for each test, so that faults and response settings don't carry over.
beforeEach(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const post = (path: string, fields: object) => {
  // Serialized once, as the auth headers are computed from the same text that is sent.
  const body = JSON.stringify(fields);
  const headers = { 'Content-Type': 'application/json', ...demoAuthHeaders('POST', path, body) };
  return fetch(`${sandbox.origin}/${path}`, { method: 'POST', headers, body }).then((response) =>
    response.json(),
  );
};
const buy = () =>
  post('velkorSpotApiHost/order/', {
    // The sandbox accepts any name.
    exchange: 'vizedir2',
    base: 'BTC',
    quote: 'USDT',
    symbol: 'BTC/USDT',
    amount: null,
    side: 'buy',
    type: 'market',
    spending: '100',
    client_order_id: String(Math.random()),
  });

// The app has two connections: `stream` for all kinds of updates, and `orders` for those of bots only.
test('receives updates of orders and balances, also after a reconnection, and reports the gap', async () => {
  const channels: string[] = [];
  const onMissedUpdates = vi.fn();
  const subscription = accountStream$.subscribe(({ channel }) => channels.push(channel));
  const gapSubscription = missedUpdates$.subscribe(onMissedUpdates);
  // Repeated, as orders from before the connection aren't reported.
  await vi.waitFor(async () => {
    expect((await buy()).code).toBe(0);
    expect(channels).toContain('velkor_order');
  });
  expect(channels).toContain('balance');
  expect(isStreamConnected()).toBe(true);

  // The close completes the socket. `connect` turns that into an error, which makes
  // `requestWithRetry` connect again.
  await post('sandbox/sockets/close', { code: 1000 });
  // The update of this order is missed.
  await buy();
  await vi.waitFor(() => expect(onMissedUpdates).toHaveBeenCalled());

  // Forgets the messages from before the close, so that the next match proves that the new
  // connection delivers.
  channels.length = 0;
  await vi.waitFor(async () => {
    await buy();
    expect(channels).toContain('velkor_order');
  });
  // Without subscribers, `share` closes both connections, and `onEnd` sets the connected flag back
  // to false.
  subscription.unsubscribe();
  gapSubscription.unsubscribe();
});

test('reports possibly missed updates if the connection was delayed', async () => {
  // Only the first attempt fails. The next one opens more than a second after the start and
  // without an earlier sequence number, which `onCommonOpen` reports as a gap.
  sandbox.faults.add({ path: '/TRADE_ORDERS/stream', kind: 'drop', times: 1 });
  const onMissedUpdates = vi.fn();
  const gapSubscription = missedUpdates$.subscribe(onMissedUpdates);
  const subscription = accountStream$.subscribe();
  await vi.waitFor(() => expect(onMissedUpdates).toHaveBeenCalled());
  subscription.unsubscribe();
  gapSubscription.unsubscribe();
});

test('without sequence numbers, each reconnection counts as a gap', async () => {
  // The sandbox omits all fields that servers may leave out, here the sequence numbers.
  await post('sandbox/responses', { kind: 'noAssumedFields' });
  // The bots' own connection reports gaps too, so keep it closed.
  sandbox.faults.add({ path: '/TRADE_ORDERS/orders', kind: 'drop' });
  const channels = vi.fn();
  const onMissedUpdates = vi.fn();
  const gapSubscription = missedUpdates$.subscribe(onMissedUpdates);
  const subscription = accountStream$.subscribe(channels);
  // Waits for a message, which proves that the connection to be closed below is open.
  await vi.waitFor(async () => {
    await buy();
    expect(channels).toHaveBeenCalled();
  });
  // A new connection counts as a gap only if it opens more than a second after the start.
  await new Promise((resolve) => setTimeout(resolve, 1100));
  // Forgets gaps reported while connecting, so that only the reconnection can satisfy the last
  // check.
  onMissedUpdates.mockClear();
  await post('sandbox/sockets/close', { code: 1000 });
  // `lastSeq` is still undefined, so `onCommonOpen` can't leave the decision to the next message
  // and reports the gap itself.
  await vi.waitFor(() => expect(onMissedUpdates).toHaveBeenCalled());
  subscription.unsubscribe();
  gapSubscription.unsubscribe();
});

test('receives bot updates on their own connection while the common one is down', async () => {
  sandbox.faults.add({ path: '/TRADE_ORDERS/stream', kind: 'drop' });
  const channels: string[] = [];
  const subscription = accountStream$.subscribe(({ channel }) => channels.push(channel));
  await vi.waitFor(() => {
    // The bots trade as time passes.
    sandbox.clock.shift(hour);
    expect(channels).toContain('hm_order');
  });
  // Only messages of the common connection set this flag. Bot updates alone leave it false, so
  // callers go on polling.
  expect(isStreamConnected()).toBe(false);
  subscription.unsubscribe();
});

test("uses the bot updates of the common connection after the bots' own one has ended", async () => {
  // Stand in for the two servers. `finalize` calls `onEnd` after an error or an unsubscription, as
  // the real `connect` does.
  const servers = { stream: new Subject<Data>(), orders: new Subject<Data>() };
  vi.spyOn(connections, 'connect').mockImplementation(({ url, onEnd }) =>
    servers[url.includes('/orders') ? 'orders' : 'stream'].pipe(finalize(() => onEnd?.())),
  );
  const ids: unknown[] = [];
  const subscription = accountStream$.subscribe(({ data }) => ids.push(toRecordOrEmpty(data).id));
  // A subject drops what it emits without subscribers, so both connections must be listening
  // first.
  await vi.waitFor(() => expect(servers.orders.observed && servers.stream.observed).toBe(true));
  servers.orders.next({ id: 1 });
  // A duplicate.
  servers.stream.next({ channel: 'hm_order', data: { id: 1 } });
  // `onEnd` clears `areBotsReceivedTwice` at once, so the common connection's next bot message
  // passes the filter, even before the bots' connection is back.
  servers.orders.error(new Error('The server has ended the connection'));
  servers.stream.next({ channel: 'hm_order', data: { id: 2 } });
  // Id 1 arrived on both connections but is listed once. Id 2 came from the common one only.
  expect(ids).toEqual([1, 2]);
  subscription.unsubscribe();
  vi.restoreAllMocks();
});
