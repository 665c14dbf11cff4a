/*
 * Renders `useCompleteToken` with tokens that have decimals but no `is_show_alert`, so a request
 * is made just for the warning. `Network.get` is replaced in each test, once with an answer and
 * once with a failure.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { toToken } from '@/onchain/records/tokens';
import { useCompleteToken } from './useCompleteToken';

beforeEach(() => setDependenciesForTests('http://localhost'));
afterEach(() => vi.restoreAllMocks());

const address = (digit: string) => `0x${digit.repeat(40)}`;

test('adds the warning about a token from a list that omits it', async () => {
  // The answer has neither symbol nor decimals. If it replaced the token instead of being merged
  // into it, the last check would fail.
  vi.spyOn(Network, 'get').mockReturnValue(of({ is_show_alert: true }) as never);
  const token = toToken({ token_address: address('1'), symbol: 'FROG', decimals: 6 });
  const { result } = renderHook(() => useCompleteToken(token));
  await waitFor(() => expect(result.current.token?.is_show_alert).toBe(true));
  expect(result.current.token).toMatchObject({ symbol: 'FROG', decimals: 6 });
});

test('keeps a token usable, and its warning unknown, if only that fails to load', async () => {
  const get = vi.spyOn(Network, 'get').mockReturnValue(throwError(() => ({ code: 1, message: 'down' })));
  const token = toToken({ token_address: address('2'), decimals: 6 });
  const { result } = renderHook(() => useCompleteToken(token));
  // Before the request is made, the checks below would pass without testing anything.
  await waitFor(() => expect(get).toHaveBeenCalled());
  expect(result.current.token).toEqual(token);
  // The error is reported only for tokens that lack decimals.
  expect(result.current.tokenQuery.isError).toBe(false);
});
