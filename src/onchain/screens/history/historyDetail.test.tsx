import { screen } from '@testing-library/react';
import { of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { Network } from '@/network/request/Network';
import { ETH_ADDRESS } from '@/onchain/records/tokens';
import WalletHistoryDetailPage from './WalletHistoryDetailPage';

const ownAddress = `0x${'1'.repeat(40)}`;
const otherAddress = `0x${'2'.repeat(40)}`;
const token = { token_address: ETH_ADDRESS, symbol: 'ETH' };
const gas = {
  base_fee: '1',
  priority_fee: '1',
  gas_limit: '21000',
  fee_amount: '0.001',
  eth_usd_price: '2500',
};
const sent = {
  tx_type: 'transfer_out',
  transfer_out: { token, amount: '0.5', to_address: otherAddress },
  gas,
};
const received = { tx_type: 'transfer_in', transfer_in: { token, amount: '2', from_address: otherAddress } };

// No server listens at this address, as all responses are mocked.
beforeEach(() => signInForTests('http://127.0.0.1:9', {}));

const actions = ['Cancel it', 'Speed up'];
/** Shown as "Transaction ID". A transaction has none before it is sent to the network. */
const hash = `0x${'c'.repeat(64)}`;

// Columns: end of the title, the record, texts on the page (mostly a label followed by its value), and expected buttons.
test.each([
  [
    'waits',
    { ...sent, status: 'pending' },
    [
      '-0.5 ETH',
      `Sent from${ownAddress}`,
      `To${otherAddress}`,
      // The fee of 0.001 ETH at 2500 dollars.
      'Network fee$2.50',
      'Transaction IDWaiting for the network',
    ],
    actions,
  ],
  ['has failed', { ...sent, status: 'failed', tx_hash: hash }, ['Transaction ID0xcccccc...cccccc'], []],
  ['was never sent', { ...sent, status: 'failed' }, ['Transaction ID--'], []],
  [
    'is being received',
    { ...received, status: 'pending' },
    ['+2 ETH', `Received by${ownAddress}`, `From${otherAddress}`],
    [],
  ],
])('shows status and possible actions of a transaction that %s', async (_, record, rows, expectedActions) => {
  vi.spyOn(Network, 'get').mockReturnValue(
    of({ tx_id: '7', wallet_address: ownAddress, create_time: 1, ...record }),
  );
  await openPageForTests({ Home: () => 'Home', WalletHistoryDetailPage }, 'WalletHistoryDetailPage', {
    tx_id: '7',
  });
  await screen.findByText('Transaction ID');
  for (const row of rows) expect(document.body.textContent).toContain(row);
  const buttons = screen.getAllByRole('button').map((button) => button.textContent ?? '');
  expect(buttons.filter((name) => actions.includes(name))).toEqual(expectedActions);
  // Failed transactions without an id were never sent, so they have cost nothing.
  const wasNeverSent = rows.includes('Transaction ID--');
  expect(document.body.textContent?.includes('Network fee')).toBe('gas' in record && !wasNeverSent);
});

test('gives a transaction of an unknown type a general title', async () => {
  vi.spyOn(Network, 'get').mockReturnValue(of({ tx_id: '8', tx_type: 'bridge', status: 'success' }));
  await openPageForTests({ Home: () => 'Home', WalletHistoryDetailPage }, 'WalletHistoryDetailPage', {
    tx_id: '8',
  });
  await screen.findByText('Complete');
  expect(screen.getByRole('heading').textContent).toBe('Transaction');
});
