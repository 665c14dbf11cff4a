import { act, fireEvent, render, screen } from '@testing-library/react';
import { of, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { lendForTests } from '@/network/dependency/lendForTests';
import { LocalStorage } from '@/network/store/LocalStorage';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import type { FullBalanceSnapshot } from '@/wallet/balances/balanceRecords';
import { HomeBalance } from './HomeBalance';

test('after a start, nobody is told that they have nothing before the exchange says so', async () => {
  lendForTests('http://localhost', { getUserId: () => of('7') });
  dispatch(AccountAction.signIn, { userId: '7', isInitialized: true });
  const pushes = new Subject<{ balances: object[]; timestamp: number }>();
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(pushes);
  const answers = new Subject<FullBalanceSnapshot>();
  vi.spyOn(AssetAPILib, 'getBalancesFull')
    .mockReturnValueOnce(throwError(() => new Error('No line')))
    .mockReturnValue(answers);
  LocalStorage.set('user_have_deposited_7', 'false');
  render(<HomeBalance onFirstDeposit={vi.fn()}>{null}</HomeBalance>);
  const claim = () => screen.queryByText('Make your first deposit');
  const total = () => screen.queryByText(/0\.00/);
  expect([claim(), total()]).toEqual([null, null]);
  expect(screen.getByRole('button', { name: 'Deposit' })).toBeTruthy();

  // The first answer has failed: that is said, and asking again need not wait.
  fireEvent.click(await screen.findByRole('alert'));
  await vi.waitFor(() => expect(answers.observed).toBe(true));
  act(() =>
    answers.next({ total_in_usdt: '0', bot_account: { detail: [{ type: 'spot', timestamp: 1, list: [] }] } }),
  );
  expect([claim(), total()]).not.toContain(null);
  // It is told at once, while the total still is that of before.
  act(() => pushes.next({ balances: [{ coin: 'USDT', assets: '250', free: '250' }], timestamp: 2 }));
  expect([claim(), total()]).toEqual([null, null]);
});
