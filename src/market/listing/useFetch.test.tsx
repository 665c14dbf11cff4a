/*
 * Drives the hook through one successful and one failed request. The test holds the subjects that
 * stand for the responses, so it decides when each request ends and can check the states between.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { Subject } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { useFetch } from '@/market/spare/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';

beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('a request is sent when enabled, and again by a new key; a failure leaves what is known', async () => {
  const sent: Subject<string>[] = [];
  // Each call adds a new subject, so the length of `sent` counts the requests, and `sent[1]`
  // belongs to the second.
  const request = () => {
    const answer = new Subject<string>();
    sent.push(answer);
    return answer;
  };
  const hook = renderHook(({ enabled, key }) => useFetch(request, enabled, key), {
    initialProps: { enabled: false, key: 1 },
  });
  // `toEqual` ignores undefined properties, so omitting `data` also checks that none is known.
  const settled = (loading: boolean, data?: string) =>
    waitFor(() => expect(hook.result.current).toEqual({ loading, data }));
  await settled(false);
  expect(sent).toHaveLength(0);
  hook.rerender({ enabled: true, key: 1 });
  await settled(true);
  act(() => {
    sent[0]?.next('a');
    sent[0]?.complete();
  });
  await settled(false, 'a');
  hook.rerender({ enabled: true, key: 2 });
  await settled(true, 'a');
  // The second request fails without a value, so the "a" expected below can only come from the
  // first.
  act(() => sent[1]?.error(new Error('offline')));
  await waitFor(() => expect(hook.result.current.loading).toBe(false));
  expect(hook.result.current.data).toBe('a');
});
