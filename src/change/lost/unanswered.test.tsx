/*
 * Renders `useLostLately` over a try kept without an answer and checks when it is true: for
 * `longestWay` after sending, but not while this tab or another is still busy with the thing. Each
 * test has a thing of its own, so a try kept by one can't show in another.
 */
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { setBusy } from '@/change/busy';
import { lendForTests } from '@/network/dependency/lendForTests';
import { sentNow } from './findSent';
import { loseAnswer } from './lostForTests';
import { acceptTry, keepTry, ownTriesKey } from './tries';
import { useLostLately } from './unanswered';

afterEach(() => void vi.useRealTimers());

test('what was lost is no longer lately after a while, though nothing else is drawn', async () => {
  vi.useFakeTimers();
  lendForTests('http://localhost');
  const settle = await loseAnswer('bot/lost', {});
  const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));
  const { result } = renderHook(() => useLostLately('bot/lost'));
  // Nine minutes are within the ten of `longestWay`, eleven are past it. No try changes in
  // between, so the hook's own timer has to redraw.
  await pass(9);
  expect(result.current).toBe(true);
  await pass(2);
  expect(result.current).toBe(false);
  await settle();
});

test('an answer that has come is never called lost, not even for a moment', async () => {
  lendForTests('http://localhost');
  const thing = 'withdrawal/answered';
  const seen: boolean[] = [];
  // Collects the value of every render, so a `true` between two steps is caught too.
  renderHook(() => seen.push(useLostLately(thing)));
  const wish = { what: 'wallet.withdraw', chosen: 'all' } as const;
  const sent = sentNow('answered');
  const key = await ownTriesKey(thing);
  await act(async () => {
    setBusy(thing, true);
    await keepTry(key, sent, { ...wish, step: '' });
  });
  await act(async () => {
    // Accepted before the thing stops being busy: the other way round, the try would still be kept
    // with nobody at work on it.
    await acceptTry(key, sent.id, wish);
    setBusy(thing, false);
  });
  expect(seen).not.toContain(true);
});

test('what another tab sends is lost only once that tab has ended without an answer', async () => {
  vi.useFakeTimers();
  lendForTests('http://localhost');
  const thing = 'withdrawal/elsewhere';
  let held = [{ name: await ownTriesKey(thing) }];
  const locks = {
    query: async () => ({ held }),
    request: async (_name: string, _options: unknown, work: (lock: object) => unknown) => work({}),
  };
  vi.stubGlobal('navigator', { ...navigator, locks });
  const settle = await loseAnswer(thing, {});
  const { result } = renderHook(() => useLostLately(thing));
  const pass = () => act(() => vi.advanceTimersByTimeAsync(2000));
  await pass();
  expect(result.current).toBe(false);
  // `query` reads the variable anew on each call. Nothing announces the release, so the look
  // repeated every second has to notice it within the two that pass.
  held = [];
  await pass();
  expect(result.current).toBe(true);
  await settle();
  vi.unstubAllGlobals();
});
