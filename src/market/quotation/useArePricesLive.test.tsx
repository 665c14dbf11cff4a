import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SubscribeEventType } from './SubscribeEventType';
import { recordConnectionUse, recordDelivery, useArePricesLive } from './useArePricesLive';
import { QuotationSocketMgr } from './version2/QuotationSocketMgr';

/** A socket that opens shortly after its creation, and receives only what the test sends. */
class FakeSocket {
  static latest?: FakeSocket;
  readyState = 1;
  onopen?: (event: object) => void;
  onmessage?: (event: { data: string }) => void;
  constructor() {
    FakeSocket.latest = this;
    setTimeout(() => this.onopen?.({}), 10);
  }
  send() {}
  close() {}
}

test('prices stop being live after seconds without data, and are live again with the next message', () => {
  vi.useFakeTimers();
  recordConnectionUse('v2', true);
  const { result } = renderHook(() => useArePricesLive());
  const advance = (ms: number, isDelivering: boolean) =>
    act(() => {
      recordDelivery('v2', isDelivering ? 'delivering' : 'silent');
      vi.advanceTimersByTime(ms);
    });
  // A silence that ends before the limit of 4.5 seconds has no effect.
  advance(4000, false);
  advance(6000, true);
  expect(result.current).toBe(true);
  // Repeated reports don't restart the timer.
  for (let second = 0; second < 4; second += 1) advance(1000, false);
  expect(result.current).toBe(true);
  advance(1000, false);
  expect(result.current).toBe(false);
  // Connections without subscriptions may be silent.
  act(() => recordConnectionUse('v2', false));
  expect(result.current).toBe(true);
  act(() => recordConnectionUse('v2', true));
  expect(result.current).toBe(false);
  advance(0, true);
  expect(result.current).toBe(true);
  vi.useRealTimers();
});

test('prices stop being live within five seconds of the last message, even if the socket stays open', () => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', FakeSocket);
  setDependenciesForTests('http://127.0.0.1:9');
  const manager = new QuotationSocketMgr();
  // A connection is in use while a channel has subscriptions. An empty list ends them.
  manager.send(SubscribeEventType.trade, [1]);
  manager.start();
  const { result } = renderHook(() => useArePricesLive());
  const receiveMessage = () => act(() => FakeSocket.latest?.onmessage?.({ data: '{}' }));
  const advance = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  advance(100);
  receiveMessage();
  advance(4400);
  expect(result.current).toBe(true);
  receiveMessage();
  advance(5000);
  expect(result.current).toBe(false);
  receiveMessage();
  expect(result.current).toBe(true);
  // Resets the state of the connection, which all tests share.
  act(() => manager.send(SubscribeEventType.trade, []));
  // `true`: the app goes to the background.
  act(() => manager.onAppStateChanged(true));
  advance(1000);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a dead connection is reported only while it is in use, and not in the background', () => {
  vi.useFakeTimers();
  // Nothing listens on this port, so the connection never opens.
  setDependenciesForTests('http://127.0.0.1:9');
  const { result } = renderHook(() => useArePricesLive());
  const manager = new QuotationSocketMgr();
  const advance = (step: () => void) => {
    act(() => {
      step();
      vi.advanceTimersByTime(6000);
    });
    return result.current;
  };
  expect(advance(() => manager.start())).toBe(true);
  expect(advance(() => manager.send(SubscribeEventType.trade, [1]))).toBe(false);
  expect(advance(() => manager.send(SubscribeEventType.trade, []))).toBe(true);
  manager.send(SubscribeEventType.trade, [1]);
  const leaveWhileReconnecting = () => {
    manager.reconnect();
    manager.onAppStateChanged(true);
  };
  expect(advance(leaveWhileReconnecting)).toBe(true);
  vi.useRealTimers();
});
