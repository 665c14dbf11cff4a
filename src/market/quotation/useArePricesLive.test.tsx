import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SubscribeEventType } from './SubscribeEventType';
import { noteConnection, noteWish, useArePricesLive } from './useArePricesLive';
import { QuotationSocketMgr } from './version2/QuotationSocketMgr';

/** A socket that opens at once, and says what the test says. */
class OpenLine {
  static latest?: OpenLine;
  readyState = 1;
  onopen?: (event: object) => void;
  onmessage?: (event: { data: string }) => void;
  constructor() {
    OpenLine.latest = this;
    setTimeout(() => this.onopen?.({}), 10);
  }
  send() {}
  close() {}
}

test('prices stop being live when a server stays silent, and are live again with its first word', () => {
  vi.useFakeTimers();
  noteWish('v2', true);
  const { result } = renderHook(() => useArePricesLive());
  const pass = (ms: number, isFine: boolean) =>
    act(() => {
      noteConnection('v2', isFine);
      vi.advanceTimersByTime(ms);
    });
  pass(4000, false);
  pass(6000, true);
  expect(result.current).toBe(true);
  for (let second = 0; second < 4; second += 1) pass(1000, false);
  expect(result.current).toBe(true);
  pass(1000, false);
  expect(result.current).toBe(false);
  act(() => noteWish('v2', false));
  expect(result.current).toBe(true);
  act(() => noteWish('v2', true));
  expect(result.current).toBe(false);
  pass(0, true);
  expect(result.current).toBe(true);
  vi.useRealTimers();
});

test('a server that falls silent on an open line is told of within five seconds of its last word', () => {
  vi.useFakeTimers();
  vi.stubGlobal('WebSocket', OpenLine);
  setDependenciesForTests('http://127.0.0.1:9');
  const manager = new QuotationSocketMgr();
  manager.send(SubscribeEventType.trade, [1]);
  manager.start();
  const { result } = renderHook(() => useArePricesLive());
  const hear = () => act(() => OpenLine.latest?.onmessage?.({ data: '{}' }));
  const pass = (ms: number) => act(() => vi.advanceTimersByTime(ms));
  pass(100);
  hear();
  pass(4400);
  expect(result.current).toBe(true);
  hear();
  pass(5000);
  expect(result.current).toBe(false);
  hear();
  expect(result.current).toBe(true);
  act(() => manager.send(SubscribeEventType.trade, []));
  act(() => manager.onAppStateChanged(true));
  pass(1000);
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

test('a dead connection is missed only by who asks it for something, and not in the background', () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9');
  const { result } = renderHook(() => useArePricesLive());
  const manager = new QuotationSocketMgr();
  const pass = (step: () => void) => {
    act(() => {
      step();
      vi.advanceTimersByTime(6000);
    });
    return result.current;
  };
  expect(pass(() => manager.start())).toBe(true);
  expect(pass(() => manager.send(SubscribeEventType.trade, [1]))).toBe(false);
  expect(pass(() => manager.send(SubscribeEventType.trade, []))).toBe(true);
  manager.send(SubscribeEventType.trade, [1]);
  const leaveWhileReconnecting = () => {
    manager.reconnect();
    manager.onAppStateChanged(true);
  };
  expect(pass(leaveWhileReconnecting)).toBe(true);
  vi.useRealTimers();
});
