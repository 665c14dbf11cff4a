/*
 * Opens the page for adding a token, types an address and expects the matching explanation,
 * without pressing the button.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import WalletCustomizedCoinPage from './WalletCustomizedCoinPage';

shareExchangeForTests();

// The first address is too short to be read, so the form rejects it itself. The second has the
// required 40 hex digits and gets as far as the lookup.
test.each([
  ['0x123', 'This is no Ethereum address.'],
  [`0x${'12'.repeat(20)}`, 'No token was found at this address.'],
])('explains why the token %s cannot be added', async (address, problem) => {
  await openPageForTests({ Home: () => 'Home', WalletCustomizedCoinPage }, 'WalletCustomizedCoinPage');
  await userEvent.type(await screen.findByRole('textbox', { name: 'Contract address' }), address);
  expect(await screen.findByText(problem)).toBeTruthy();
});
