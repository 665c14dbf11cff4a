/*
 * Follows the state of the hook from disabled to loaded, then through a second request that fails.
 * Responses are subjects which the test completes by hand, so that loading states last until they
 * have been checked.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { Subject } from 'rxjs';
import { beforeEach, expect, test } from 'vitest';
import { useFetch } from '@/market/spare/requests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';

// Nothing listens there: the responses are subjects.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('requests when enabled and when the refresh key changes, and keeps the data after a failure', async () => {
  const responses: Subject<string>[] = [];
  const request = () => {
    const response = new Subject<string>();
    responses.push(response);
    return response;
  };
  const hook = renderHook(({ enabled, key }) => useFetch(request, enabled, key), {
    initialProps: { enabled: false, key: 1 },
  });
  // `toMatchObject` allows the result to have more properties than the two that are checked here.
  const expectState = (loading: boolean, data?: string) =>
    waitFor(() => expect(hook.result.current).toMatchObject({ loading, data }));
  await expectState(false);
  expect(responses).toHaveLength(0);
  // The key is still 1: enabling alone must send the first request.
  hook.rerender({ enabled: true, key: 1 });
  await expectState(true);
  act(() => {
    responses[0]?.next('a');
    responses[0]?.complete();
  });
  await expectState(false, 'a');
  hook.rerender({ enabled: true, key: 2 });
  // The earlier data must stay visible while the request for key 2 is running.
  await expectState(true, 'a');
  act(() => responses[1]?.error(new Error('offline')));
  await waitFor(() => expect(hook.result.current.loading).toBe(false));
  expect(hook.result.current.data).toBe('a');
});
