/*
 * Drives the home balance through states in which a zero must not be mistaken for a known balance.
 * The first test replaces the balance request and the spot stream with subjects, so it decides
 * when each answer arrives. The second takes the deposit history from a sandbox server and pushes
 * later changes through a fake deposit stream. In both, the spies have to be in place before the
 * component is rendered, because rendering starts the requests and subscriptions.
 */
import { act, fireEvent, render, screen } from '@testing-library/react';
import { NEVER, of, Subject, throwError } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { signInForTests } from '@/account/state/signInForTests';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { openPageForTests } from '@/account/views/openPageForTests';
import { LocalStorage } from '@/base/store/LocalStorage';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { signedIn } from '../../../sandbox/core/signedIn';
import { startSandbox } from '../../../sandbox/startSandbox';
import { HomeBalance } from './HomeBalance';

test('shows an empty balance after a restart only once the server confirms it', async () => {
  // The id `7` has to agree with the sign-in below and with the suffix of the storage key, or the
  // stored flag would belong to another user.
  setDependenciesForTests('http://localhost', { getUserId: () => of('7') });
  dispatch(AccountAction.signIn, { userId: '7', isInitialized: true });
  const streamUpdates = new Subject<{ balances: object[]; timestamp: number }>();
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(streamUpdates);
  const responses = new Subject<FullBalanceSnapshot>();
  // The first call fails and later ones share `responses`, so nothing arrives after the retry
  // until the test emits it.
  vi.spyOn(AssetAPILib, 'getBalancesFull')
    .mockReturnValueOnce(throwError(() => new Error('No line')))
    .mockReturnValue(responses);
  // The user had no balance before the restart.
  LocalStorage.set('user_have_deposited_7', 'false');
  render(<HomeBalance onFirstDeposit={vi.fn()}>{null}</HomeBalance>);
  const total = () => screen.queryByText(/0\.00/);
  // The stored flag is enough to offer a deposit, but not to claim a total of 0.00.
  expect(total()).toBeNull();
  expect(screen.getByRole('button', { name: 'Add money' })).toBeTruthy();

  // The first request has failed. Its error has a retry button.
  fireEvent.click(await screen.findByRole('alert'));
  // A `Subject` doesn't replay values, so a response emitted before the retry has subscribed would
  // be lost.
  await vi.waitFor(() => expect(responses.observed).toBe(true));
  // `bot_account` is the main account, which includes the spot balances.
  act(() =>
    responses.next({
      total_in_usdt: '0',
      bot_account: { detail: [{ type: 'spot', timestamp: 1, list: [] }] },
    }),
  );
  await screen.findByText('Assets $0.00');
  // The stream reports the coins at once, while the total is still the old one.
  act(() => streamUpdates.next({ balances: [{ coin: 'USDT', assets: '250', free: '250' }], timestamp: 2 }));
  // A total of 0 contradicts the 250 USDT that have just arrived, so the outdated figure has to
  // disappear.
  expect(total()).toBeNull();
});

test('announces a first deposit that is on its way, with a single request', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  // Stops the sandbox's clock, so that the deposit stays pending.
  sandbox.clock.set(sandbox.clock.now(), true);
  // The deposit is made before `fetch` is spied on and before the page opens, so the page learns
  // of it from its own request.
  await fetch(`${sandbox.origin}/sandbox/wallet/deposit`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ code: 'BTC_BTC', amount: '0.05' }),
  });
  signInForTests(sandbox.origin, signedIn, { userId: '8' });
  const depositUpdates = new Subject<Record<string, unknown>>();
  vi.spyOn(accountWebSocket, 'getDWObservable').mockReturnValue(depositUpdates);
  // `NEVER` neither emits nor completes, so the balance remains the empty one from the mocked
  // request.
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    of({ total_in_usdt: '0', bot_account: { detail: [{ type: 'spot', timestamp: 1, list: [] }] } }),
  );
  // Without a mock implementation the spy still calls the real `fetch`, so the sandbox keeps
  // answering while the calls are recorded.
  const fetchSpy = vi.spyOn(globalThis, 'fetch');
  const countRequests = () =>
    fetchSpy.mock.calls.filter(([to]) => String(to).includes('/transactions/')).length;
  const Home = () => <HomeBalance onFirstDeposit={vi.fn()}>{null}</HomeBalance>;
  const user = await openPageForTests({ Home, dwHistory: () => 'Its page' }, 'Home');
  await screen.findByText('0.05 BTC is on its way');
  // A newer deposit is shown instead, until it is returned to its sender.
  const record = { type: 'deposit', currency: 'BTC_BTC', timestamp: Date.now() };
  act(() => depositUpdates.next({ ...record, id: 'next', amount: '0.2', status: 'NOTIFIED' }));
  expect(screen.getByText('0.2 BTC is on its way')).toBeTruthy();
  // The same id makes this an update of the 0.2 BTC deposit rather than another one. Once it is
  // returned, the older pending deposit is shown again.
  act(() => depositUpdates.next({ ...record, id: 'next', amount: '0.2', status: 'RETURNED' }));
  expect(screen.getByText('0.05 BTC is on its way')).toBeTruthy();
  // Too small to be credited.
  act(() => depositUpdates.next({ ...record, id: 'small', amount: '0.00001', status: 'NOTIFIED' }));
  expect(screen.getByText('0.05 BTC is on its way')).toBeTruthy();
  // Three stream updates have arrived by now, and none of them may have caused the history to be
  // requested again.
  expect(countRequests()).toBe(1);
  await user.click(screen.getByRole('button', { name: 'See how far it is' }));
  expect(await screen.findByText('Its page')).toBeTruthy();
});
