import { act, render, screen } from '@testing-library/react';
import { NEVER, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { OrderCardProgressItem } from './OrderCardProgressItem';

/** `textFor` returns the text below the title, which doesn't matter here. */
const next = { start: 0, interval: 1000, textFor: () => 'BTC' };
/** A purchase that takes this amount from the user's balance. */
const purchaseFor = (amount: number) => ({ ...next, fromBalance: { coin: 'USDT', amount } });
const isWarned = () => screen.queryByText('The balance is too low for this order.') !== null;

test('warns about a low balance for the next purchase, but not in lists', () => {
  setDependenciesForTests('http://localhost', { getUserId: () => of('1') });
  const apiKey = { exchange: 'velkor.v2', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '1', apiKey, isInitialized: true });
  vi.spyOn(accountWebSocket, 'getSpotBalanceObservable').mockReturnValue(NEVER);
  // `bot_account` also contains the spot account.
  const detail = [{ type: 'spot', timestamp: 1, list: [{ coin: 'USDT', free: '100' }] }];
  const balanceRequest = vi
    .spyOn(AssetAPILib, 'getBalancesFull')
    .mockReturnValue(of({ bot_account: { detail } }));
  vi.useFakeTimers();

  // Without `isAlone`, the item is part of a list.
  const { rerender } = render(<OrderCardProgressItem next={purchaseFor(101)} />);
  // Balances are requested by a timer.
  act(() => vi.advanceTimersByTime(1000));
  expect(balanceRequest).not.toHaveBeenCalled();
  expect(isWarned()).toBe(false);

  rerender(<OrderCardProgressItem next={purchaseFor(101)} isAlone />);
  act(() => vi.advanceTimersByTime(1000));
  expect(isWarned()).toBe(true);
  rerender(<OrderCardProgressItem next={purchaseFor(100)} isAlone />);
  expect(isWarned()).toBe(false);
  // Purchases from reserved money need no balance.
  rerender(<OrderCardProgressItem next={next} isAlone />);
  expect(isWarned()).toBe(false);
  // Lists don't subscribe to the balance, which may have changed since.
  rerender(<OrderCardProgressItem next={purchaseFor(101)} />);
  expect(isWarned()).toBe(false);
  vi.useRealTimers();
});
