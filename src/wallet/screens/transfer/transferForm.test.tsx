/*
 * Submits the transfer form with 5 USDT and checks which message follows, depending on the status
 * in the answer to the transfer request. That request is mocked, while `shareExchangeForTests` is
 * set up for the rest.
 */
import { screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { TransferForm } from './TransferForm';

shareExchangeForTests();

test.each([
  ['COMPLETED', '5 USDT moved to Futures'],
  ['PROCESSING', 'On its way'],
])('reports a transfer that is %s as "%s"', async (status, message) => {
  // Has to come before the click on the button, as the answer decides which message the form
  // shows.
  vi.spyOn(AssetAPILib, 'transfer').mockReturnValue(of({ status }));
  const Form = () => <TransferForm coin="USDT" />;
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await user.type(await screen.findByRole('textbox'), '5');
  const button = await screen.findByRole('button', { name: /^Transfer 5/ });
  // Disabled until the balance is loaded.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  expect(await screen.findByText(message)).toBeTruthy();
});
