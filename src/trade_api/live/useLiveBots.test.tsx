/*
 * Checks that two mounted views sharing one list ask for it once at first, and once more after the
 * account stream reports a gap. The stream is replaced by a silent one and a subject that the test
 * fires itself.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, Subject } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { streamMissed$ } from '@/account/stream/accountStream';
import { lendForTests } from '@/network/dependency/lendForTests';
import { useQuery } from '@/network/query/useQuery';
import { botQuestions, useLiveBots } from './botOrders';

vi.mock('@/account/stream/accountStream', async () => {
  // Vitest lifts the mock above the imports, so the factory loads rxjs by itself.
  const { NEVER, Subject: News } = await import('rxjs');
  return { accountStream$: NEVER, streamMissed$: new News<void>() };
});

test('after a gap in the news the lists of bots are read again, once for all views', async () => {
  lendForTests('http://127.0.0.1:9');
  const ask = vi.fn(() => of(['1']));
  const list = { key: [...botQuestions, 'running'], ask };
  const views = [1, 2].map(() =>
    renderHook(() => {
      useLiveBots();
      return useQuery(list).data;
    }),
  );
  await waitFor(() => expect(views[1]?.result.current).toEqual(['1']));
  expect(ask).toHaveBeenCalledTimes(1);
  // The new answer must be in place before the gap is announced, or the second read could still
  // get the old one.
  ask.mockReturnValue(of(['1', '2']));
  (streamMissed$ as Subject<void>).next();
  await waitFor(() => expect(views[1]?.result.current).toEqual(['1', '2']));
  expect(ask).toHaveBeenCalledTimes(2);
});
