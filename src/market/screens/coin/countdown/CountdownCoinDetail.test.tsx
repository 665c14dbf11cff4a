/*
 * Checks when the page of an untraded pair says that its coin has no description: after a response
 * that lacks one, but not while loading, after an error or with a description. Each row holds its
 * name, the expected result and the observable that answers the description request.
 */
import { act, render, screen } from '@testing-library/react';
import { NEVER, of, throwError } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { CountdownCoinDetail } from './CountdownCoinDetail';

afterEach(() => vi.useRealTimers());

test.each([
  ['while the description loads', false, NEVER],
  ['after an error', false, throwError(() => ({ code: 429 }))],
  ['without a description', true, of({})],
  ['with a description', false, of({ description: 'A coin' })],
])('%s, says that there is no description yet: %s', async (_, isMissing, response) => {
  // Faked before rendering, so that retries are scheduled on the clock that is advanced below.
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1');
  // Other requests stay pending, so that they can't affect the result.
  vi.spyOn(Network, 'get').mockImplementation(({ url }) =>
    url.endsWith('/coin_encyclopedia') ? (response as never) : NEVER,
  );
  render(<CountdownCoinDetail symbol={pairForTests('BTC/USDT')} listingTime={now() + 10 * minute} />);
  // Includes all retries.
  await act(() => vi.advanceTimersByTimeAsync(minute));
  expect(screen.queryByText(/no description yet/) !== null).toBe(isMissing);
});
