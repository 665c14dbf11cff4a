import { act, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { queries } from '@/network/query/queries';
import { closeAccount } from './closeAccount';
import CloseAccountTipsPage from './CloseAccountTipsPage';
import { type OpenBalance, queryOpenBalances } from './queryOpenBalances';

vi.mock('./closeAccount', () => ({ closeAccount: vi.fn(() => ({ cancel: () => {} })) }));
vi.mock('./queryOpenBalances', () => ({ queryOpenBalances: vi.fn() }));

const deposit: OpenBalance = { kind: 'deposit', id: '1', value: '500', coin: 'USDT' };
const unpriced: OpenBalance = { kind: 'spot', id: 'NEW', value: '5', coin: 'NEW', isUnpriced: true };

test('checks again that the account is empty before closing it', async () => {
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  const balances = vi.mocked(queryOpenBalances).mockReturnValue(of([]));
  const user = await openPageForTests({ main: () => 'Home', CloseAccountTipsPage }, 'CloseAccountTipsPage');
  const press = async (name: string) => user.click(await screen.findByRole('button', { name }));
  await screen.findByRole('button', { name: 'Close account' });

  // Money has arrived since the page loaded the balances.
  balances.mockReturnValue(of([deposit]));
  await press('Close account');
  expect(await screen.findByText(/500/)).toBeTruthy();
  expect(closeAccount).not.toHaveBeenCalled();
  await press('Got it');

  // The user can give up coins without a price.
  balances.mockReturnValue(of([unpriced]));
  await act(() => queries.refresh(['heldBalances']));
  await press('Close account');
  await screen.findByText(/These coins have no price/);
  const buttons = screen.getAllByRole('button', { name: 'Close account' });
  await user.click(buttons.at(-1)!);
  await waitFor(() => expect(closeAccount).toHaveBeenCalledOnce());
});
