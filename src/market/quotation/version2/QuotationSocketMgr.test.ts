/*
 * Runs both connection managers against a real WebSocket server on the local machine, while timers
 * and the date are faked. The server records each connection, its messages and its user agent, and
 * tests compare these records with what the client should have sent. Network traffic needs real
 * time and the managers' delays need fake time, so the tests alternate between polling for a
 * result and moving the clock by hand. Managers are collected in a list, through which the cleanup
 * closes them.
 */
import { once } from 'node:events';
import { type AddressInfo, createServer } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type WebSocket, WebSocketServer } from 'ws';
import { CloseCode } from '@/market/quotation/CloseCode';
import { injectQuotationDependency } from '@/market/quotation/quotationDependency';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { getGlobalQuotationSocketManager } from '@/market/quotation/version3/getGlobalQuotationSocketManager';
import { QuotationSocketManager } from '@/market/quotation/version3/QuotationSocketManager';
import { hour, minute } from '@/network/clock/spans';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { State } from '@/network/store/RuntimeStateManager';
import { QuotationSocketMgr } from './QuotationSocketMgr';

/** A server that never sends anything by itself. */
let server: WebSocketServer;
/**
 * Server ends of the connections in the order of their arrival, so index 1 is the first
 * replacement. Closed ones stay in the list.
 */
let sockets: WebSocket[];
/** Received messages by connection. */
let received: string[][];
/** User agents by connection. */
let headers: (string | undefined)[];
let managers: (QuotationSocketMgr | QuotationSocketManager)[];
const log = vi.fn();

// The server must be listening before its port is known, and the port must be injected before a
// test opens a manager.
beforeEach(async () => {
  // Only these functions are faked. Sockets and `setImmediate` keep running in real time, without
  // which no message would arrive.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  // Node has no animation frames. This one uses the fake `setTimeout`, so a frame passes when the
  // clock advances by 16 ms.
  vi.stubGlobal('requestAnimationFrame', (run: () => void) => setTimeout(run, 16));
  [sockets, received, headers, managers] = [[], [], [], []];
  // Port 0 lets the system choose a free port.
  server = new WebSocketServer({ port: 0, host: '127.0.0.1' });
  server.on('connection', (socket, request) => {
    const texts: string[] = [];
    sockets.push(socket);
    received.push(texts);
    headers.push(request.headers['user-agent']);
    socket.on('message', (text) => texts.push(String(text)));
  });
  await once(server, 'listening');
  const { port } = server.address() as AddressInfo;
  log.mockClear();
  setDependenciesForTests(`http://127.0.0.1:${port}`, { log });
});
afterEach(() => {
  // `true`: the app goes to the background, which closes the connection.
  for (const manager of managers) manager.onAppStateChanged(true);
  // Runs the delayed closing that the line above has scheduled, so the timers must still be fake
  // here. Timers that are started meanwhile don't run, so a repeating check can't loop forever.
  vi.runOnlyPendingTimers();
  for (const socket of sockets) socket.terminate();
  server.close();
  vi.useRealTimers();
});

// The server is moving its channels from version 2 of the protocol (`QuotationSocketMgr`) to version 3 (`QuotationSocketManager`).
const openV2 = () => {
  // Returns before the socket is open. Tests use this to send messages early.
  const manager = new QuotationSocketMgr();
  managers.push(manager);
  manager.start();
  return manager;
};
const openV3 = () => {
  const manager = new QuotationSocketManager();
  managers.push(manager);
  manager.start('test');
  return manager;
};
/** Polls every 20 ms, which also advances the fake clock. */
const waitUntil = (check: () => void) => vi.waitFor(check, { interval: 20 });
/**
 * `count` includes connections that have ended: 2 means that the first one was replaced. The state
 * is checked too, as the server can see a connection before the client has finished opening it.
 */
const waitForConnection = (count: number, manager: QuotationSocketMgr | QuotationSocketManager) =>
  waitUntil(() => {
    expect(sockets).toHaveLength(count);
    expect(manager.connectionState).toBe(State.DONE);
  });
const { kline, trade, ticker } = SubscribeEventType;
/** Subscription messages as the server receives them. */
const texts = (...messages: [channel: string, data: unknown][]) =>
  messages.map(([channel, data]) => JSON.stringify({ action: 'subscribe', channel, data }));

test.each<[string, (socket: WebSocket) => void]>([
  ['is dropped', (socket) => socket.terminate()],
  ['is closed cleanly', (socket) => socket.close(1000)],
])('reopens a connection that %s, and repeats the last subscription of each channel', async (_, end) => {
  const manager = openV2();
  // Nothing can be delivered yet. The second `kline` message replaces the first but keeps its
  // place, so the server receives `kline` [3] and then `trade` [2], and never [1].
  manager.send(kline, [1]);
  manager.send(trade, [2]);
  manager.send(kline, [3]);
  await waitForConnection(1, manager);
  const last = texts([kline, [3]], [trade, [2]]);
  await waitUntil(() => expect(received[0]).toEqual(last));
  manager.send(trade, [4]);
  await waitUntil(() => expect(received[0]).toEqual([...last, ...texts([trade, [4]])]));

  for (const socket of sockets) end(socket);
  await waitUntil(() => expect(manager.connectionState).not.toBe(State.DONE));
  await waitForConnection(2, manager);
  // The new connection gets the latest data of each channel: [4], sent while the first one was
  // open, has replaced [2].
  await waitUntil(() => expect(received[1]).toEqual(texts([kline, [3]], [trade, [4]])));
});

test('invalid frames and errors in handlers do not end the connection', async () => {
  const manager = openV2();
  await waitForConnection(1, manager);
  // Throws for the first message only. Later calls reach the real method.
  const handler = vi.spyOn(manager.klineWebSocket, 'handleKlineData').mockImplementationOnce(() => {
    throw new Error('unexpected');
  });
  // In turn: no text, incomplete JSON, JSON that isn't an object, a channel named like a member
  // that plain objects inherit, and a valid message for which the handler throws.
  for (const text of ['', '{', '5', '{"channel":"constructor"}', '{"channel":"kline","data":1}'])
    sockets[0]?.send(text);
  // Frames arrive in order, so once this one is handled, the others have been processed too.
  sockets[0]?.send('{"channel":"kline","data":2}');
  await waitUntil(() => expect(handler).toHaveBeenLastCalledWith(2));
  expect(sockets).toHaveLength(1);
  // The third argument of `log` is the text.
  const lines = log.mock.calls.map(([, , text]) => String(text));
  expect(lines.filter((line) => line.includes('jsonDeserializer error: "{"'))).toHaveLength(1);
  expect(
    lines.filter((line) => line.includes('parse data error: {"channel":"kline","data":1}')),
  ).toHaveLength(1);
});

test.each([
  ['version 2 repeats a subscription', openV2, texts([ticker, [{}]])[0]],
  ['version 3 sends a ping', openV3, '{"action":"ping","channel":"ping","data":{}}'],
])('probes a silent connection, then replaces it: %s', async (_, open, probe) => {
  const manager = open();
  manager.send(ticker, [{}]);
  await waitForConnection(1, manager);
  // A probe follows after 2 seconds of silence.
  vi.advanceTimersByTime(2500);
  // The first message is the subscription itself, so the probe is the second.
  await waitUntil(() => expect(received[0]?.slice(1)).toEqual([probe]));
  // The server responds to this probe, but not to the next one. That is sent 2 to 3 seconds later, and times out after 5 more.
  sockets[0]?.send('{}');
  // `setImmediate` is real, so this gives the response time to arrive before the clock jumps.
  // Otherwise the first probe would count as unanswered.
  await new Promise((resolve) => setImmediate(resolve));
  vi.advanceTimersByTime(6000);
  // The second probe times out 7 to 8 seconds after the response, and only 6 have passed.
  expect(manager.connectionState).toBe(State.DONE);

  // 9 seconds after the response, the timeout has passed.
  vi.advanceTimersByTime(3000);
  await waitForConnection(2, manager);
  // Only the first message is compared, as probes may follow while the clock advances.
  await waitUntil(() => expect(received[1]?.slice(0, 1)).toEqual(texts([ticker, [{}]])));
});

test('retries if the server accepts the connection but never opens the socket', async () => {
  const connections = vi.fn();
  // A plain TCP server, which accepts connections but never answers the WebSocket handshake.
  const silentServer = createServer(connections).listen(0, '127.0.0.1');
  await once(silentServer, 'listening');
  // Replaces the address from `beforeEach`, so it must come before the manager is opened.
  setDependenciesForTests(`http://127.0.0.1:${(silentServer.address() as AddressInfo).port}`);
  openV2();
  await waitUntil(() => expect(connections).toHaveBeenCalledTimes(1));
  // The socket must open within 10 seconds.
  vi.advanceTimersByTime(10_000);
  await waitUntil(() => expect(connections).toHaveBeenCalledTimes(2));
  silentServer.close();
});

test('closes the connection shortly after the app goes to the background, and reopens it in the foreground', async () => {
  const manager = openV2();
  await waitForConnection(1, manager);
  // `subscription` is the one to the socket, and undefined without a connection.
  const first = manager.subscription;
  // The connection is closed after 500 ms in the background.
  manager.onAppStateChanged(true);
  vi.advanceTimersByTime(400);
  manager.onAppStateChanged(false);
  // Goes past the moment at which the connection would have closed, to show that returning after
  // 400 ms has cancelled this.
  vi.advanceTimersByTime(1000);
  expect(manager.subscription).toBe(first);

  manager.onAppStateChanged(true);
  vi.advanceTimersByTime(500);
  expect(manager.subscription).toBeUndefined();
  // Neither call reopens the connection in the background, but the message is sent after it reopens.
  manager.reconnect();
  manager.send(trade, [1]);
  // Long enough for a delayed reconnection to show up, if one had been scheduled.
  vi.advanceTimersByTime(minute);
  expect(manager.subscription).toBeUndefined();
  manager.onAppStateChanged(false);
  await waitForConnection(2, manager);
  await waitUntil(() => expect(received[1]).toEqual(texts([trade, [1]])));
});

test.each<[string, (manager: QuotationSocketMgr) => void]>([
  [
    'in the background, where timers are suspended',
    (manager) => {
      manager.onAppStateChanged(true);
      // Moves the date without running timers, as sleep does. The closing after 500 ms therefore
      // hasn't happened when the app returns.
      vi.setSystemTime(Date.now() + hour);
      manager.onAppStateChanged(false);
    },
  ],
  [
    'while the page was open',
    () => {
      vi.setSystemTime(Date.now() + hour);
      // The connection is checked every second, and reconnects 100 ms after it notices the gap.
      vi.advanceTimersByTime(1100);
    },
  ],
])('replaces the connection immediately after the phone slept %s', async (_, sleep) => {
  const manager = openV2();
  manager.send(trade, [1]);
  await waitForConnection(1, manager);
  sleep(manager);
  await waitForConnection(2, manager);
  await waitUntil(() => expect(received[1]).toEqual(texts([trade, [1]])));
});

test('two reconnections in a row open one socket, and both close codes are recorded', async () => {
  const manager = openV3();
  await waitForConnection(1, manager);
  manager.reconnect();
  manager.reconnect();
  await waitForConnection(2, manager);
  // A second scheduled start would open a socket within this time. Silence can't be the cause of
  // one, as it takes at least 7 seconds to replace a connection.
  vi.advanceTimersByTime(5000);
  expect(sockets).toHaveLength(2);
  expect(manager.closeCodes).toEqual([CloseCode.ByReconnect, CloseCode.ByReconnect]);
});

test('a channel uses version 3 if its switch is on, and version 3 connects only then', async () => {
  // Must precede the first getter call, as a manager keeps the version that it has selected for a
  // channel.
  injectQuotationDependency({
    enableWS3Channel: (channel) => channel === kline,
    getUserAgent: () => 'phone/1',
  });
  const manager = openV2();
  const version3 = getGlobalQuotationSocketManager();
  // This shared manager isn't created by `openV3`, so it is added here for the cleanup.
  managers.push(version3);
  expect(manager.getTradesWebSocket()).toBe(manager.tradesWebSocketV2);
  // The version 2 manager forwards this to version 3, which must not connect before a channel uses it.
  manager.onAppStateChanged(true);
  manager.onAppStateChanged(false);
  expect(version3.subscription).toBeUndefined();
  // This call selects version 3 for `kline`, which also starts that connection.
  expect(manager.getKlineWebSocket()).toBe(version3.klineWebSocket);
  // One connection of each version.
  await waitForConnection(2, version3);
  expect(headers).toEqual(['phone/1', 'phone/1']);
  // The dependency is shared by all tests, so the switch must not stay on.
  injectQuotationDependency({ enableWS3Channel: undefined, getUserAgent: undefined });
});

test('emits the last ten measurements of a channel, and reports events, but neither too often', () => {
  const report = vi.spyOn(getTradeDependencyInstance(), 'report');
  const manager = new QuotationSocketManager();
  const listener = vi.fn();
  manager.getConnectionRecordObservable().subscribe(listener);
  // The clock stands still in this loop. Only the first record schedules an update, and as its
  // frame comes later, that update contains the other records too. Of 11 records the oldest is
  // dropped, which leaves 2 to 11.
  for (let duration = 1; duration <= 11; duration += 1)
    manager.pushRecord({ duration, channel: kline, timeStamp: Date.now() });
  vi.advanceTimersByTime(100);
  // The initial value and one update.
  expect(listener).toHaveBeenCalledTimes(2);
  const [latest] = listener.mock.lastCall ?? [];
  expect(latest.get(kline).map(({ duration }: { duration: number }) => duration)).toEqual([
    2, 3, 4, 5, 6, 7, 8, 9, 10, 11,
  ]);
  // Each event is reported at most once every 5 seconds, also across managers: an earlier test may just have reported this one.
  vi.setSystemTime(Date.now() + 1e9);
  // Both calls happen at the same fake time, so the second falls within the 5 seconds.
  manager.close(CloseCode.ByPaused);
  manager.close(CloseCode.ByPaused);
  expect(report).toHaveBeenCalledTimes(1);
});
