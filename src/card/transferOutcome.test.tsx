/*
 * Follows `changeCard` through the two ways in which the end of a transfer becomes known: from the
 * response itself, or from the transfer records after the response was lost. Spies on `Network`
 * supply both answers, and each status must lead to the same outcome either way.
 */
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { changeCard } from './changeCard';

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://127.0.0.1:9');
  dispatch(AccountAction.signIn, { userId: '1', otpState: 'BOUND' });
});
afterEach(() => vi.useRealTimers());

const transfer = { id: '1', direction: 'OUT', coin: 'USDT' };
const choice = (amount: string) => ({
  card: { card_id: '5', issuer: 'VISA' } as const,
  coin: 'USDT',
  amount,
});

// A failed transfer doesn't make the promise reject: it resolves with the status `rejected` and
// the error.
test.each([
  ['SUCCESS', { status: 'accepted', reply: { status: 'SUCCESS' } }],
  ['PENDING', { status: 'accepted', reply: { status: 'PENDING' } }],
  ['FAIL', { status: 'rejected', error: new Error('The transfer has failed.') }],
])('a transfer ends as stated in its response or record: %s', async (status, expectedOutcome) => {
  const post = vi.spyOn(Network, 'post').mockReturnValue(of({ ...transfer, status }));
  // The empty `onOutcome` replaces the toast.
  expect(await changeCard('moveOut', choice('7'), { onOutcome: () => {} })).toMatchObject(expectedOutcome);

  // The second response is lost, and the transfer is found in the records by its request id (`once`).
  post.mockReturnValue(throwError(() => ({ code: -1, isUnknown: true })));
  // An implementation instead of a fixed value, as the request id exists only once `post` has been
  // called.
  vi.spyOn(Network, 'get').mockImplementation(() =>
    of({ records: [{ ...transfer, id: '2', status, client_order_id: post.mock.lastCall?.[0].once }] }),
  );
  // Not awaited yet: the clock is fake, so the outcome can only arrive after the timers are
  // advanced below.
  const secondOutcome = changeCard('moveOut', choice('8'), { onOutcome: () => {} });
  await vi.advanceTimersByTimeAsync(1000);
  expect(await secondOutcome).toMatchObject(expectedOutcome);
  // One request per transfer: the lost one isn't repeated.
  expect(post).toHaveBeenCalledTimes(2);
});
