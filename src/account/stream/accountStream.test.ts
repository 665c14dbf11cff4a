import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { hour } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { demoProof } from '../../../sandbox/contracts/demoProof';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { accountStream$, isStreamConnected, missedUpdates$ } from './accountStream';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const post = (path: string, fields: object) => {
  const body = JSON.stringify(fields);
  const headers = { 'Content-Type': 'application/json', ...demoProof('POST', path, body) };
  return fetch(`${sandbox.origin}/${path}`, { method: 'POST', headers, body }).then((reply) => reply.json());
};
const buy = () =>
  post('velkorSpotApiHost/order/', {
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

test('orders and balances are told at once, also after the line was cut; a gap is told as one', async () => {
  const heard: string[] = [];
  const missed = vi.fn();
  const listening = accountStream$.subscribe(({ channel }) => heard.push(channel));
  const gaps = missedUpdates$.subscribe(missed);
  await vi.waitFor(async () => {
    expect((await buy()).code).toBe(0);
    expect(heard).toContain('velkor_order');
  });
  expect(heard).toContain('balance');
  expect(isStreamConnected()).toBe(true);

  await post('sandbox/sockets/close', { code: 1000 });
  await buy();
  await vi.waitFor(() => expect(missed).toHaveBeenCalled());

  heard.length = 0;
  await vi.waitFor(async () => {
    await buy();
    expect(heard).toContain('velkor_order');
  });
  listening.unsubscribe();
  gaps.unsubscribe();
});

test('whoever had to wait for the line is told that something may have been missed', async () => {
  sandbox.faults.add({ path: '/TRADE_ORDERS/stream', kind: 'drop', times: 1 });
  const missed = vi.fn();
  const gaps = missedUpdates$.subscribe(missed);
  const listening = accountStream$.subscribe();
  await vi.waitFor(() => expect(missed).toHaveBeenCalled());
  listening.unsubscribe();
  gaps.unsubscribe();
});

test('where messages are not counted, each new opening counts as a gap', async () => {
  await post('sandbox/answers', { kind: 'promised' });
  sandbox.faults.add({ path: '/TRADE_ORDERS/orders', kind: 'drop' });
  const heard = vi.fn();
  const missed = vi.fn();
  const gaps = missedUpdates$.subscribe(missed);
  const listening = accountStream$.subscribe(heard);
  await vi.waitFor(async () => {
    await buy();
    expect(heard).toHaveBeenCalled();
  });
  await new Promise((resolve) => setTimeout(resolve, 1100));
  missed.mockClear();
  await post('sandbox/sockets/close', { code: 1000 });
  await vi.waitFor(() => expect(missed).toHaveBeenCalled());
  listening.unsubscribe();
  gaps.unsubscribe();
});

test('bots are told on their own line while the common one is down', async () => {
  sandbox.faults.add({ path: '/TRADE_ORDERS/stream', kind: 'drop' });
  const heard: string[] = [];
  const listening = accountStream$.subscribe(({ channel }) => heard.push(channel));
  await vi.waitFor(() => {
    sandbox.clock.shift(hour);
    expect(heard).toContain('hm_order');
  });
  expect(isStreamConnected()).toBe(false);
  listening.unsubscribe();
});
