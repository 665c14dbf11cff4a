/*
 * Checks `useAntiPhishing` through a mocked service that answers once and then fails, by switching
 * `enabled` off and on.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountService } from '@/account/client/AccountService';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { useAntiPhishing } from './useAntiPhishing';

test('loads the code whenever it is enabled, and clears it after an error', async () => {
  setDependenciesForTests('http://127.0.0.1');
  const request = vi
    .spyOn(AccountService, 'getAntiPhishing')
    .mockReturnValueOnce(of({ data: 'bluebird' }))
    .mockReturnValue(throwError(() => new Error('offline')));
  // `toEqual` ignores undefined properties, so `{ loading: true }` also matches a result whose
  // `data` is undefined.
  const { result, rerender } = renderHook(useAntiPhishing, { initialProps: false });
  // `loading` is also true until the hook is enabled for the first time.
  expect(result.current).toEqual({ loading: true });
  expect(request).not.toHaveBeenCalled();

  rerender(true);
  await waitFor(() => expect(result.current).toEqual({ data: 'bluebird', loading: false }));
  // Enabling it again starts the second request, which fails. The old code stays visible until
  // then.
  rerender(false);
  rerender(true);
  expect(result.current).toEqual({ data: 'bluebird', loading: true });
  await waitFor(() => expect(result.current).toEqual({ loading: false }));
});
