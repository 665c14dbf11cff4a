/*
 * Drives the hook with a fake clock while the test changes the state of two mocked connections.
 */
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { State } from '@/network/store/RuntimeStateManager';
import { useIsStreamLost } from './useIsStreamLost';

/**
 * `vi.mock` is moved above the other code, so its factories need hoisted objects. The hook reads
 * these on each tick and thus sees later changes.
 */
const connections = vi.hoisted(() => ({
  first: { isWanted: true, connectionState: 2 },
  second: { isWanted: false, connectionState: 0 },
}));
vi.mock('@/market/quotation/getGlobalQuotationSocketMgr', () => ({
  getGlobalQuotationSocketMgr: () => connections.first,
}));
vi.mock('@/market/quotation/getGlobalQuotationSocketManager', () => ({
  getGlobalQuotationSocketManager: () => connections.second,
}));

test('a connection that stays away is told, one that comes back at once is not', () => {
  vi.useFakeTimers();
  const { result } = renderHook(() => useIsStreamLost(true));
  const isLostAfter = (seconds: number) => {
    act(() => vi.advanceTimersByTime(seconds * 1000));
    return result.current;
  };
  const { first, second } = connections;
  // Three failed ticks count to 3, one short of the hook's `patience` of 4.
  first.connectionState = State.FAILED;
  expect(isLostAfter(3)).toBe(false);
  first.connectionState = State.DONE;
  expect(isLostAfter(9)).toBe(false);
  // The count started again at 0, reaches 4 and stays there on the fifth tick.
  first.connectionState = State.ING;
  expect(isLostAfter(5)).toBe(true);
  first.connectionState = State.DONE;
  expect(isLostAfter(1)).toBe(false);
  // Prices may come by either of the two.
  second.isWanted = true;
  expect(isLostAfter(5)).toBe(true);
  vi.useRealTimers();
});
