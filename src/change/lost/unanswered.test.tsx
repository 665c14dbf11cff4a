import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { loseAnswer } from './lostForTests';
import { useLostLately } from './unanswered';

afterEach(() => void vi.useRealTimers());

test('what was lost is no longer lately after a while, though nothing else is drawn', async () => {
  vi.useFakeTimers();
  lendForTests('http://localhost');
  const settle = await loseAnswer('bot/lost', {});
  const pass = (minutes: number) => act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));
  const { result } = renderHook(() => useLostLately('bot/lost'));
  await pass(9);
  expect(result.current).toBe(true);
  await pass(2);
  expect(result.current).toBe(false);
  await settle();
});
