/*
 * Renders the balance of a Visa card with faked replies and checks whether the debt text appears.
 * The cases vary the available amount and the payments, while the reported debt stays the same.
 */
import { render, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { loadTexts } from '@/base/texts/loadTexts';
import { toCard } from '@/card/terms';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { PayCardBalance } from './PayCardBalance';

// Replaces the wallet's balances, where the debt comes from, so that each case can set them.
vi.mock('@/wallet/balances/fullBalance', () => ({ useBalancesFull: vi.fn() }));

// The service reports one debt for all Visa cards. Only a card that has paid and is empty can have caused it.
test.each([
  ['an empty card that has paid', { free: '0', records: [{ tx_id: '1' }] }, 1],
  ['an empty card without payments', { free: '0', records: [] }, 0],
  ['a card with money', { free: '9', records: [{ tx_id: '1' }] }, 0],
])(
  'shows the debt only on cards that can have caused it: %s',
  async (_, { free, records }, expectedCount) => {
    setDependenciesForTests('http://localhost');
    await loadTexts('card');
    // The debt is negative here but expected as a positive amount with two decimals: '-40.5'
    // becomes 40.50.
    vi.mocked(useBalancesFull).mockReturnValue({
      bot_account: { detail: [{ type: 'velkor_card', list: [{ coin: 'USDT', debts: '-40.5' }] }] },
    });
    // One reply serves all GET requests: `list` has the card's balance and `records` its payments.
    vi.spyOn(Network, 'get').mockReturnValue(of({ list: [{ card_id: '1', free }], records }) as never);
    render(<PayCardBalance card={toCard('VISA')({ card_id: '1', card_type: 'NORMAL', status: 'ACTIVE' })} />);
    // Waits for the balance first. A count of 0 would also be true before anything has loaded.
    await screen.findByLabelText(`${free}.00`);
    await waitFor(() => expect(screen.queryAllByText('You owe 40.50 USDT').length).toBe(expectedCount));
  },
);
