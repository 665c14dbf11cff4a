/*
 * Checks when a request counts as having lost its response, through the hook
 * `useRecentlyUnanswered` and the one-off `isUnanswered`. All tests but one store such a request
 * with `simulateLostResponse`, then change what decides the answer: the clock, a later accepted
 * change or another tab's lock. The remaining one follows the hook through a change that is
 * answered normally. Each test has a lock key of its own.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { setBusy } from '@/change/busy';
import { week } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { createSentRequestNow } from './findCreatedRecord';
import { simulateLostResponse } from './lostResponsesForTests';
import { ownPendingRequestsKey, savePendingRequest, saveResponse } from './pendingRequests';
import { isUnanswered, useRecentlyUnanswered } from './unanswered';

// Runs after failed tests too, so a faked clock can't stall a later test that waits in real time.
afterEach(() => void vi.useRealTimers());

test('stops reporting a lost response after ten minutes, without another render', async () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  // `resolve` removes the stored request at the end of the test.
  const resolve = await simulateLostResponse('bot/lost', {});
  const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));
  const { result } = renderHook(() => useRecentlyUnanswered('bot/lost'));
  await pass(9);
  expect(result.current).toBe(true);
  // Eleven minutes have now passed, more than the ten that count. Nothing rerenders the hook here,
  // so its own timer has to.
  await pass(2);
  expect(result.current).toBe(false);
  await resolve();
});

test('remembers a lost response however many follow, and forgets it after a week', async () => {
  // Fakes only `Date`, so timers keep running while the clock can jump by a week.
  vi.useFakeTimers({ toFake: ['Date'] });
  setDependenciesForTests('http://localhost');
  const lockKey = 'spot/order/many';
  // Each amount gives another fingerprint. The first one is checked below, as a limit on the list
  // would drop the oldest.
  for (let amount = 1; amount <= 40; amount++) await simulateLostResponse(lockKey, { amount });
  expect(await isUnanswered(lockKey, { amount: 1 })).toBe(true);
  vi.setSystemTime(Date.now() + week);
  expect(await isUnanswered(lockKey, { amount: 1 })).toBe(false);
});

test('hides a lost response once a later change with another choice was accepted', async () => {
  setDependenciesForTests('http://localhost');
  const lockKey = 'spot/order/later';
  const resolve = await simulateLostResponse(lockKey, { amount: '1' });
  const { result } = renderHook(() => useRecentlyUnanswered(lockKey));
  await waitFor(() => expect(result.current).toBe(true));
  // Any other intent than that of the lost request counts.
  const intent = { kind: 'spot.create', fingerprint: 'another' } as const;
  await act(async () => saveResponse(await ownPendingRequestsKey(lockKey), { id: 'later' }, intent));
  await waitFor(() => expect(result.current).toBe(false));
  await resolve();
});

test('never reports a response as lost that has arrived', async () => {
  setDependenciesForTests('http://localhost');
  const lockKey = 'withdrawal/answered';
  const seen: boolean[] = [];
  // Collects the value of each render, as `result.current` would hide a `true` that lasts for one
  // render.
  renderHook(() => seen.push(useRecentlyUnanswered(lockKey)));
  const withdrawal = { kind: 'wallet.withdraw', fingerprint: 'all' } as const;
  const sent = createSentRequestNow('answered');
  const key = await ownPendingRequestsKey(lockKey);
  await act(async () => {
    setBusy(lockKey, true);
    // `step` would name the request if the change had several.
    await savePendingRequest(key, sent, { ...withdrawal, step: '' });
  });
  await act(async () => {
    // The response must be stored before the busy flag ends. In reverse order, the hook could read
    // a pending request that nobody waits for, and return true.
    await saveResponse(key, sent, withdrawal);
    setBusy(lockKey, false);
  });
  expect(seen).not.toContain(true);
});

test('reports a request of another tab as lost only once that tab has stopped waiting', async () => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  const lockKey = 'withdrawal/elsewhere';
  // `query` reads this variable at each call, so assigning an empty list later releases the lock.
  let held = [{ name: await ownPendingRequestsKey(lockKey) }];
  /** Simulates the browser's locks, of which another tab holds one. */
  const locks = {
    query: async () => ({ held }),
    request: async (_name: string, _options: unknown, work: (lock: object) => unknown) => work({}),
  };
  vi.stubGlobal('navigator', { ...navigator, locks });
  const resolve = await simulateLostResponse(lockKey, {});
  const { result } = renderHook(() => useRecentlyUnanswered(lockKey));
  const pass = () => act(() => vi.advanceTimersByTimeAsync(2000));
  await pass();
  expect(result.current).toBe(false);
  // No event tells this tab about the release. It notices with its next poll, a second after the
  // last reading.
  held = [];
  await pass();
  expect(result.current).toBe(true);
  await resolve();
  vi.unstubAllGlobals();
});
